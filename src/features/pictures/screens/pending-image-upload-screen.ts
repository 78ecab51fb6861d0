import './pending-image-upload-screen.css'
import { showAlert } from '../../../shell/alert.ts'
import { sendPictures } from '../../../shell/pictures.ts'
import { showToast } from '../../../shell/widgets/toast.ts'
import { pictureUrl } from '../../../toolkit/icons.ts'
import { FormImage } from '../../../toolkit/image.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { PageContainer } from '../../../toolkit/page.ts'
import { Panel } from '../../../toolkit/panel.ts'

/** Sends the pictures that were taken without a network, and closes by itself. */
export class PendingImageUploadScreen extends PageContainer {
  constructor() {
    super('Edetailing-content')
    this.head('Synchronization')
    const content = new Panel('picture-upload').add(new FormImage('resources/images/loading.gif', 'Sending'))
    content.el.style.backgroundImage = `url("${pictureUrl('resources/images/productBackground.png')}")`
    this.setPageContent(content)
    this.#run()
  }

  async #run(): Promise<void> {
    const upload = await sendPictures({})
    const isInSight = pageNavigator.currentPage === this
    if (!upload) {
      if (isInSight) this.goBack()
      return
    }
    const { sent, failed } = upload
    if (failed) showAlert(`${failed} of ${sent + failed} pictures could not be sent. They stay on this phone.`)
    else showToast(sent ? `Pictures sent: ${sent}` : 'No Image to upload!!!', 3000)
    if (!isInSight) return
    if (sent || failed) pageNavigator.showHomePage()
    else this.goBack()
  }
}
