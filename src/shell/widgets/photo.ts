import './photo.css'
import { picture } from '../../toolkit/icons.ts'
import { element, Widget } from '../../toolkit/widget.ts'
import { serverFileAddress } from '../file-transfer.ts'
import { phone } from '../phone.ts'

/**
 * A record's picture: the phone's own file, or the server's when it was taken elsewhere; undefined when there is neither.
 * Where the phone's path and the server's differ, `path` is both, with "|" between them.
 */
export async function loadPhoto(path: string, label: string): Promise<HTMLImageElement | undefined> {
  const image = element('img')
  image.alt = label
  const [own = '', stored = own] = path.split('|')
  const file = await phone.files.read(own).catch(() => undefined)
  const loaded = new Promise<boolean>(resolve => {
    image.onload = () => resolve(true)
    image.onerror = () => resolve(false)
  })
  const name = stored.lastIndexOf('/') + 1
  image.src = file ? URL.createObjectURL(file) : serverFileAddress(stored.slice(name), stored.slice(0, name))
  const isShown = await loaded
  if (file) URL.revokeObjectURL(image.src)
  return isShown ? image : undefined
}

/** A record's picture in small, for lists; a sign stands in place of a missing one. */
export class Photo extends Widget {
  constructor(path: string | undefined, label: string) {
    super(element('span', 'photo', picture('resources/images/no_image_icon.gif')))
    this.el.title = label
    if (path)
      loadPhoto(path, label).then(image => {
        if (image) this.el.replaceChildren(image)
      })
  }
}
