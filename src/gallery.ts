// Every widget in its states, for people who build screens: `npm run dev`, then open /gallery.html.
import './gallery.css'
import { startPhone } from './platform/index.ts'
import { setPhone } from './shell/phone.ts'
import { pageNavigator } from './toolkit/navigator.ts'
import { PageContainer } from './toolkit/page.ts'
import { type AnyWidget, Panel } from './toolkit/panel.ts'
import { element } from './toolkit/widget.ts'

/** A gallery file shows one group of widgets: each state under its name. */
export type Gallery = () => Record<string, AnyWidget>

const groups = import.meta.glob<Gallery>('./**/gallery/*.ts', { import: 'default' })

class GalleryPage extends PageContainer {
  constructor(title: string, content: Panel, back?: () => void) {
    super('GALLERY')
    this.head(title, [], back)
    this.setPageContent(content)
  }
}

async function openGroup(path: string): Promise<void> {
  const make = await groups[path]?.()
  if (!make) return
  const content = new Panel('gallery')
  for (const [name, widget] of Object.entries(make())) {
    content.el.append(element('h2', '', name))
    content.add(widget)
  }
  history.replaceState(history.state, '', `#${nameOf(path)}`)
  pageNavigator.openPage(new GalleryPage(nameOf(path), content))
}

const nameOf = (path: string): string => path.replace(/^.*\/|\.ts$/g, '')

const list = new Panel('gallery')
for (const path of Object.keys(groups)) {
  const button = element('button', 'movra_vko_button', nameOf(path))
  button.addEventListener('click', () => openGroup(path))
  list.el.append(button)
}
pageNavigator.setHomePage(new GalleryPage('Widgets', list))
pageNavigator.showHomePage()

// Some widgets ask for the phone's network, its camera or its files.
startPhone().then(phone => {
  setPhone(phone)
  const asked = Object.keys(groups).find(path => nameOf(path) === location.hash.slice(1))
  if (asked) openGroup(asked)
})
