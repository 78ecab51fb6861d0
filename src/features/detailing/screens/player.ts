import './player.css'
import { ListValue, SystemParameterData } from '../../../framework/records/foundation.ts'
import { is } from '../../../framework/text.ts'
import type { MoleculeData } from '../../../records/brands.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { DetailingContent, DetailingIconExt } from '../../../records/detailing.ts'
import { showAlert } from '../../../shell/alert.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { choose } from '../../../shell/widgets/questions.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { MobileFlipSwitch } from '../../../toolkit/flip-switch.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import type { DetailedCall } from '../detailed-call.ts'
import { findFile, withFiles } from '../download-run.ts'
import { type FocusRule, isWelcome, selectFocusBrandRule } from '../focus-brands.ts'
import { hasNewPlayer } from '../services/icons.ts'
import { ViewingTimes } from '../viewing-times.ts'
import { ContentPages } from './content-pages.ts'
import { IconStrip } from './icon-strip.ts'
import { type KeepTimes, saveContentViewingTime } from './save-viewing-times.ts'
import { shareContent, sharedKinds } from './share-content.ts'
import { VideoDetailingScreen } from './video-detailing-screen.ts'

export interface PlayerOptions {
  /** The call page that opens the player; without one nothing is kept. */
  screen?: DetailedCall | undefined
  /** What the user chose to show. */
  category?: string | undefined
  /** Shows all brands of this division, whichever are in focus. */
  division?: string | undefined
  /** Shows the brands of this molecule, to a party of the trade. */
  molecule?: MoleculeData
  /** Opens what the party can order of them. */
  start?: () => void
  /** Takes the place of the call's own way to store how long contents were shown. */
  keep?: KeepTimes
  /** Outside of a call; without one the player is for practice. */
  title?: string
}

/** Shows a doctor the contents of the brands. */
export class EDetailingPlayerScreen extends PageContainer {
  readonly #options: PlayerOptions
  readonly #call: CallManagerData
  /** Likes, sharing, and swipes that go on with the next brand. */
  readonly #isNew: boolean
  readonly #times: ViewingTimes | undefined
  readonly #pages = new ContentPages({
    turned: content => this.#onTurned(content),
    passed: step => this.#isNew && this.#openNeighbour(step),
    tapped: () => this.el.classList.toggle('bare'),
  })
  readonly #strip: IconStrip
  readonly #further = new MobileFlipSwitch()
  readonly #start = new MobileImage('resources/images/startcall1.png', 'Start call')
  readonly #likeIcon = new MobileImage('like', 'Like', () => this.#like(true))
  readonly #dislikeIcon = new MobileImage('dislike', 'Dislike', () => this.#like(false))
  /** Codes of the brands that were shown. */
  readonly #promoted = new Set<string>()
  #selected: DetailingIconExt | undefined
  #contents: DetailingContent[] = []
  #videos: DetailingContent[] = []
  #focus: FocusRule | undefined
  #timer: SystemParameterData | undefined
  #closing = 0
  /** The user has gone on from the brand's first page. */
  #isTurned = false

  constructor(options: PlayerOptions = {}) {
    super('E_DETAILING_PAGE_ID')
    this.el.classList.add('detailing-player')
    this.#options = options
    const { screen, division, molecule, start, title } = options
    this.#call = screen?.call ?? new CallManagerData().with({ startDate: new Date(), divisionCode: division })
    this.#isNew = !!screen && !molecule && hasNewPlayer(parameters)
    if (screen) this.#times = new ViewingTimes(this.#call, getLoggedInEmployee().employeeCode)
    this.#strip = new IconStrip(`iconAndDetailLabelPanel${this.#isNew ? 'new' : ''}`, icon =>
      this.selectBrandIcon(icon),
    )
    this.#further.setFlipSwitchOffText('More..')
    this.#further.setFlipSwitchOnText('Hide')
    this.#further.setFlipSwitchValue(false)
    this.#further.on('value', opens => this.#showFurther(opens))
    this.#further.hide()
    this.#start.el.classList.add('start-order')
    this.#start.hide()
    this.#start.on('click', () => {
      this.goBack()
      start?.()
    })
    this.add(this.#start)
    this.head(screen?.call.partyName ?? title ?? 'Demo')
    this.setPageContent(
      new Panel('edetailingContainer').add(this.#pages, this.#buildTools(screen || title ? '' : 'Practice')),
    )
    this.setPageFooter(new Panel('footer1').add(this.#strip, this.#further))
    const watch = (): void => this.#watchSight()
    document.addEventListener('visibilitychange', watch)
    this.own(() => document.removeEventListener('visibilitychange', watch))
    this.#loadPromotedBrandIcons()
  }

  /** Opens a brand; the header leaves the page to its contents. */
  async selectBrandIcon(icon: DetailingIconExt): Promise<void> {
    this.#selected = icon
    this.#strip.select(icon)
    if (icon.detailingCode && !isWelcome(icon)) this.#promote(icon.detailingCode)
    const data = { CALLMANAGER_DATA_EXT: this.#call, CONTENT_FILEPATH_INPUT: icon }
    const answer = await request('CALL_MANAGER', 'RETRIVE_CONTENT_FILEPATH_SERVICE', data, { quiet: true })
    if (!answer.ok) return
    const videos = await withFiles(answer.list(DetailingContent, 'CONTENT_VIDEO_FILEPATH_LIST'))
    const contents = await withFiles(answer.list(DetailingContent, 'CONTENT_IMAGE_FILEPATH_LIST'))
    if (this.#selected !== icon) return
    this.#saveTimes()
    this.el.classList.add('open')
    this.#videos = videos
    this.#contents = this.selectContents(contents)
    this.#isTurned = false
    const limit = parameters.getSystemParameter('DETAILING', 'E-DETAILING_SCREEN_LIMIT', 'REQUIRED')
    const isLimited = is(limit?.value, 'true') && !this.#options.division
    const first = isLimited ? Number.parseInt(limit?.dataType ?? '', 10) : 0
    this.#pages.showDetailingContentPages(this.#contents, first || undefined)
  }

  /** Time counts while the page is in sight, and is stored when it goes out of sight. */
  override show(visible = true): void {
    super.show(visible)
    this.#watchSight()
  }

  /** The user may come from fetching what was missing. */
  override async onShownAgain(): Promise<void> {
    const { isMissing, currentPage } = this.#pages
    if (!this.#selected || !isMissing) return
    await this.selectBrandIcon(this.#selected)
    this.#pages.showPage(currentPage)
  }

  /** Which of a brand's contents the player shows. */
  protected selectContents(contents: DetailingContent[]): DetailingContent[] {
    return contents
  }

  #buildTools(label: string): Panel {
    const tools = new Panel('detailing-tools').add(
      new MobileImage('resources/images/back.png', 'Back', () => this.goBack()),
      new WidgetLabel(label, 'draftstyle'),
    )
    if (this.#isNew) {
      const share = new MobileImage('share', 'Share', () => this.#share())
      share.show(!!sharedKinds())
      tools.add(new Panel('likeshareContainer').add(this.#likeIcon, this.#dislikeIcon, share))
    }
    return tools.add(new MobileImage('resources/images/threeBar.png', 'Related Topics', () => this.showRelatedVideos()))
  }

  #share(): void {
    const { content } = this.#pages
    if (content) shareContent(this.#call, content, { pages: this.#contents, videos: this.#videos })
  }

  async showRelatedVideos(): Promise<void> {
    if (!this.#videos.length) return showToast(' No videos available for selected brand!!! ', 2000)
    const [video] = (await choose(' Related Topics ', this.#videos, ({ fileName }) => fileName)) ?? []
    if (!video) return
    // It may have been fetched since the brand was opened.
    video.localFilePath = (await findFile(video)) ?? undefined
    if (!video.localFilePath) return showToast('This video is not on the phone yet.', 2000)
    pageNavigator.openPage(new VideoDetailingScreen(video, this.#times && this.#call, this.#options.keep))
  }

  async #loadPromotedBrandIcons(): Promise<void> {
    const { screen, category, division, molecule } = this.#options
    const ofDivision = (module: string, group: string): boolean =>
      parameters.isOn(module, group, getLoggedInEmployee().divisionID ?? '')
    const promoted = screen?.promotedBrands ?? []
    const byCategory = parameters.isOn('DETAILING', 'E-DETAILING_BRAND_PROMOTION_CATEGORY', 'REQUIRED')
    const isChoice = !screen?.isDetailingFirst && !ofDivision('EDETAILING', 'MANTATORY_DETAILING')
    const onlyPromoted = promoted.length && !byCategory && isChoice
    const kind = category ? 'NEW_EDETAILING_' : onlyPromoted ? 'POB_LIST_BASED_' : ''
    const data = {
      ICON_FILEPATH_INPUT: this.#call,
      CATEGORY_BASED_ON_PROMOTE_BRAND: category && new DetailingContent().with({ description: category }),
      CATEGORY_DETAILS: molecule,
    }
    const lists = { POB_SELECTED_LIST: promoted }
    const module = molecule ? 'FMCG' : 'CALL_MANAGER'
    const answer = await request(module, `${kind}RETRIVE_ICON_FILEPATH_SERVICE`, data, { lists })
    if (!answer.ok) return
    // Who has chosen what to show takes the time for it.
    if (!category) this.#timer = answer.input(SystemParameterData, 'EDETAILING_TIMER_SYS_PARAM')
    const icons = await withFiles(answer.list(DetailingIconExt, 'ICON_FILEPATH_LIST'))
    const speciality = answer.output(ListValue, 'SPECIALITY_CODE')?.code
    if (!category && !division && !molecule && !onlyPromoted)
      this.#focus = await selectFocusBrandRule(icons, speciality, this.#call.divisionCode)
    this.#strip.showIcons(icons)
    this.#start.show(!!molecule && icons.length > 0)
    this.#further.show(!!this.#focus)
    this.#filterIcons(false)
  }

  #filterIcons(withFurther: boolean): void {
    this.#strip.filterIcons(icon => withFurther || !this.#focus?.isFurther(icon))
  }

  #showFurther(opens: boolean): void {
    const required = this.#focus?.required ?? 0
    if (opens && this.#times && required > this.#promoted.size) {
      showAlert(`Please promote atleast ${required} Focus ${required > 1 ? 'Brands' : 'Brand'} `)
      this.#further.setFlipSwitchValue(false)
    } else this.#filterIcons(opens)
  }

  /** The call hears of the brand at once: the phone may close the client during the presentation. */
  #promote(code: string): void {
    if (this.#promoted.has(code)) return
    this.#promoted.add(code)
    this.#options.screen?.applyDetailedBrands([...this.#promoted])
  }

  #openNeighbour(step: 1 | -1): void {
    const icons = this.#strip.shownIcons
    const next = this.#selected && icons[icons.indexOf(this.#selected) + step]
    if (next) this.selectBrandIcon(next)
  }

  #onTurned(content: DetailingContent): void {
    // HTML pages and videos take the taps that would bring the tools back.
    this.el.classList.toggle('keeps-tools', /^(html|video)$/i.test(content.mimeType ?? ''))
    this.#drawLikes(content)
    this.#isTurned ||= content !== this.#contents[0]
    this.#watchSight()
  }

  #saveTimes(): void {
    void saveContentViewingTime(this.#times, this.#options.keep)
  }

  #watchSight(): void {
    clearTimeout(this.#closing)
    const { content } = this.#pages
    if (!this.visible || document.hidden) return void this.#saveTimes()
    if (!content) return
    // Nobody has seen a page that isn't on the phone.
    this.#times?.show(content.localFilePath ? content : undefined)
    const time = Number.parseInt(this.#timer?.dataType ?? '', 10)
    // A party of the trade may look at a brand's first page for as long as it likes.
    const isTimed = this.#isTurned || !this.#options.molecule
    if (this.#times && isTimed && is(this.#timer?.value, 'true') && time > 0)
      this.#closing = window.setTimeout(() => this.#close(), time)
  }

  /** Nobody has turned a page for as long as the firm allows. */
  #close(): void {
    const { screen } = this.#options
    if (screen) screen.isDetailingOver = true
    showToast('Your time execeed.', 2000)
    this.goBack()
  }

  /** A second tap takes the mark away. */
  #like(liked: boolean): void {
    const { content } = this.#pages
    if (!content) return
    this.#times?.like(content, this.#times.likeOf(content) === liked ? undefined : liked)
    this.#drawLikes(content)
  }

  #drawLikes(content: DetailingContent): void {
    const liked = this.#times?.likeOf(content)
    this.#likeIcon.el.ariaPressed = String(liked === true)
    this.#dislikeIcon.el.ariaPressed = String(liked === false)
  }
}
