import { callMode, isReverseJoint } from '../../../business/visits/call-state.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import { ListValue } from '../../../framework/records/foundation.ts'
import type { CallManagerData, DetailingCalllog } from '../../../records/calls.ts'
import { showAlert } from '../../../shell/alert.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { loginSession } from '../../../shell/login-session.ts'
import { parameters } from '../../../shell/parameters.ts'
import { request } from '../../../shell/request.ts'
import { MobileImage } from '../../../toolkit/image.ts'
import { checkDoctorCall } from '../call-checks.ts'
import { type CallRequest, doctorCallRequest } from '../call-request.ts'
import { askOption } from './ask-option.ts'
import { BrandPromotionPanel } from './brand-promotion-panel.ts'
import { type CallOpener, CallPage, type Entered } from './call-page.ts'
import type { CallTab, OfferedTab } from './call-tab.ts'
import { openDetailing } from './open-detailing.ts'
import { BrandDetailsTab } from './tabs/brand-details-tab.ts'
import { FollowUpPanel } from './tabs/follow-up-panel.ts'
import { JccPanel } from './tabs/jcc-panel.ts'
import { newPobTab } from './tabs/pob-screen.ts'
import { ProductFeedbackTab } from './tabs/product-feedback-tab.ts'
import { SampleInputScreen } from './tabs/sample-input-screen.ts'
import { DoctorSurveyTab } from './tabs/survey-tab.ts'

/** Detailing comes first: what is shown there counts as promoted, and only then the call can be saved. */
const isDetailingFirst = (call: CallManagerData): boolean => {
  if (callMode(call) === 'joint' || isReverseJoint(call)) return false
  const { divisionID = '', roleCode = '' } = getLoggedInEmployee()
  return (
    parameters.isOn('EDETAILING', 'MANTATORY_DETAILING_BRAND_BASED', divisionID) &&
    !parameters.isOn('MOBILE', 'ROLE_COMM_MODE', roleCode)
  )
}

/** The tabs of a doctor's call by their keys in the firm's settings. */
function doctorTabs(call: CallManagerData): Record<string, OfferedTab | undefined> {
  const offer = (icon: string, create: () => CallTab) => ({ icon: `resources/images/icon/${icon}.png`, create })
  const hasDetails = parameters.isOn('CALL_MANAGER', 'BrandDetails', 'IS_BRAND_DETAILS_NEED')
  const joint = offer('jccIcon', () => new JccPanel(call))
  return {
    'Brand Promotion': offer('brandPromotion', () => new BrandPromotionPanel(isDetailingFirst(call))),
    'Brand Details': hasDetails ? offer('brandPromotion', () => new BrandDetailsTab()) : undefined,
    'Sample & Input': offer('samplesInput', () => new SampleInputScreen()),
    Feedback: offer('feedback', () => new ProductFeedbackTab()),
    'Follow-Up': offer('followupicon', () => new FollowUpPanel()),
    POB: offer('POB', newPobTab),
    Survey: offer('survey', () => new DoctorSurveyTab()),
    JCCTAB: joint,
    Jcc: joint,
  }
}

/** Reports a call on a doctor. */
export class CustomerCallScreen extends CallPage {
  /** The doctor has no more time for detailing. */
  isDetailingOver = false
  readonly #detailingIcon = new MobileImage('resources/images/EdetailingIcon1.png', 'E-Detailing', () =>
    openDetailing(this),
  )
  /** The answer with the types that calls can have, where the firm wants to know; the save needn't wait for it. */
  #types: Promise<FrameworkContext> | undefined
  #type: ListValue | undefined

  constructor(call: CallManagerData, hospital: CallManagerData | undefined, opener: CallOpener) {
    super(call, opener, { group: 'CUSTOMER_SCREEN', offered: doctorTabs(call), hospital })
    this.showTools([this.#detailingIcon, this.saveIcon])
    this.#offerSave()
    this.tabs.readAll().then(() => this.#offerSave())
    if (parameters.isOn('CALL_MANAGER', 'CALL_TYPE', 'REQUIRED')) this.#types = this.#loadTypes()
  }

  get promotedBrands(): readonly DetailingCalllog[] {
    return this.tabs.entries().brands ?? []
  }

  get isDetailingFirst(): boolean {
    return isDetailingFirst(this.call)
  }

  /** The brands of which the detailing showed contents. */
  applyDetailedBrands(codes: readonly string[]): void {
    this.#brands?.applyDetailedBrands(codes)
    this.#offerSave()
    // Whoever opens the call again, perhaps as the phone has closed the client meanwhile, can go on showing brands.
    if (this.isDetailingFirst && this.#brands?.hasDetailed) this.#detailingIcon.hide()
  }

  get #brands(): BrandPromotionPanel | undefined {
    const tab = this.tabs.find('Brand Promotion')
    return tab instanceof BrandPromotionPanel ? tab : undefined
  }

  /**
   * Where detailing comes first, the save takes its place. Elsewhere one brand can be shown after the other. Without a tab
   * for brands, no call waits for one.
   */
  #offerSave(): void {
    this.saveIcon.show(!this.isDetailingFirst || (this.#brands?.hasDetailed ?? true))
  }

  protected override async maySave(entered: Entered): Promise<boolean> {
    if (!(await this.askForPartners(entered)) || !(await this.#askType())) return false
    const fault = checkDoctorCall(entered, parameters, loginSession.sessionRoleCode)
    if (!fault) return true
    this.tabs.showTab(this.tabs.find(fault.tab))
    showAlert(fault.message)
    return false
  }

  protected override request(entered: Entered): CallRequest {
    return doctorCallRequest({ ...entered, callType: this.#type })
  }

  #loadTypes(): Promise<FrameworkContext> {
    return request('CALL_MANAGER', 'CALL_TYPE_LIST', { CALL_MANAGER_DATA: this.call }, { quiet: true })
  }

  /** Asks of which type the call was, where the firm wants to know. */
  async #askType(): Promise<boolean> {
    if (!this.#types) return true
    if (!(await this.#types).ok) this.#types = this.#loadTypes()
    const answer = await this.#types
    const offered = answer.list(ListValue, 'CALL_TYPE_LIST')
    if (!offered.length) return answer.ok
    const [before] = answer.list(ListValue, 'JCC_CALL_TYPE_LIST')
    const stored = offered.find(({ code }) => !!code && code === before?.code)
    const types = offered.map(({ code = '', description = '' }) => [code, description] as const)
    const chosen = (stored ?? this.#type)?.code
    const code = await askOption(' Select The Call Type ', types, { chosen, isFixed: !!stored })
    this.#type = offered.find(type => type.code === code) ?? this.#type
    return code !== undefined
  }
}
