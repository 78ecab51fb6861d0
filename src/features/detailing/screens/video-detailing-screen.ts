import './video-detailing-screen.css'
import { newVideo } from '../../../business/contents/content-page.ts'
import type { CallManagerData } from '../../../records/calls.ts'
import type { DetailingContent } from '../../../records/detailing.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { phone } from '../../../shell/phone.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Widget } from '../../../toolkit/widget.ts'
import { ViewingTimes } from '../viewing-times.ts'
import { type KeepTimes, saveContentViewingTime } from './save-viewing-times.ts'

/** Plays one of a brand's videos; with a call, its time counts while it plays. */
export class VideoDetailingScreen extends PageContainer {
  readonly #video: HTMLVideoElement

  constructor(content: DetailingContent, call?: CallManagerData, keep?: KeepTimes) {
    super('VIDEO_SCREEN_ID')
    this.el.classList.add('video-detailing')
    const { fileName = '', localFilePath } = content
    this.head(fileName)
    this.#video = newVideo(localFilePath ? phone.files.address(localFilePath) : '', fileName)
    const player = new Widget(this.#video)
    const times = call && new ViewingTimes(call, getLoggedInEmployee().employeeCode)
    player.on('play', () => times?.show(content))
    // A video that ends or is left pauses too.
    player.on('pause', () => saveContentViewingTime(times, keep))
    this.setPageContent(player)
  }

  override show(visible = true): void {
    super.show(visible)
    if (!visible) this.#video.pause()
  }
}
