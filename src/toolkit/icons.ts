import * as icons from 'lucide-static'
import { shapes } from './icon-shapes.ts'
import { element } from './widget.ts'

const drawings = new Map(
  Object.entries(shapes).flatMap(([names, shape]) => names.split(', ').map(name => [name, shape])),
)

/** Pictures that say something by their colour. */
const tones: Record<string, string> = {
  tickIcon: 'good',
  greenTick: 'good',
  startCallIcon: 'good',
  startcall1: 'good',
  startCall: 'good',
  high: 'good',
  medium: 'warn',
  low: 'warn',
  pending: 'warn',
  redTick: 'bad',
  loading: 'turning',
  spinningwheel: 'turning',
  'otp-loader': 'turning',
}

const mark = `<rect width="56" height="56" x="6" y="9" rx="16" fill="#0b5a73"/>
  <path d="M20 47c0-10 28-8 28-19" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" stroke-dasharray="1 8"/>
  <circle cx="20" cy="48" r="5" fill="#f2a100"/><path d="m37 27 5 5 9-11" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>`
const logo = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 150 75">${mark}
  <g fill="#14232e" font-family="system-ui,Roboto,sans-serif" font-weight="700" font-size="22"><text x="72" y="34">Field</text><text x="72" y="58">Sales</text></g></svg>`

/** Pictures that are more than an icon. */
const compositions: Record<string, string> = {
  ProductlogoLogin: logo,
  Productlogo: logo,
  productBackground: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 390 844" preserveAspectRatio="xMidYMid slice">
    <rect width="390" height="844" fill="#f1f5f7"/><path d="M0 640c120-70 230 50 390-40v244H0z" fill="#dcedf2"/>
    <path d="M0 730c140-60 250 40 390-30v144H0z" fill="#c6e0e8"/></svg>`,
  videoPoster: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 90" fill="none" stroke="#b9c6cd" stroke-width="1.5" stroke-linejoin="round">
    <circle cx="80" cy="45" r="12"/><path d="m77 39 9 6-9 6z"/></svg>`,
  Synch_bg_image: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 120" fill="none" stroke="#0b5a73" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">
    <rect width="44" height="80" x="24" y="20" rx="8"/><path d="M42 88h8M92 50h48l-10-10M140 70H92l10 10"/>
    <path d="M174 84h32a16 16 0 0 0 2-32 24 24 0 0 0-46-4 18 18 0 0 0 12 36z" fill="#dcedf2"/></svg>`,
}

const drawn = new Map<string, SVGElement>()

const nameOf = (path: string): string => path.replace(/^.*\//, '').replace(/\.\w+$/, '')

const isDrawn = (name: string): boolean => name in compositions || drawings.has(name)

const draw = (name: string): string =>
  compositions[name] ?? (drawings.get(name) ?? icons.Image).replace(/\s+(?=<)/g, '')

/** The firm's own icons of its menu, which stand beside the app's files. */
const menuIcons = 'resources/menuIcons/'

/**
 * The picture of a name such as "resources/images/back.png", drawn in the colour of the text around it.
 * Any other address, a photo's for instance, gives an image of it.
 */
export function picture(path: string): SVGElement | HTMLImageElement {
  const name = nameOf(path)
  const isFile = path.startsWith('resources/') ? path.startsWith(menuIcons) && !isDrawn(name) : /[:/]/.test(path)
  if (isFile) {
    const photo = element('img', 'picture')
    photo.src = path
    photo.alt = ''
    // The firm may have no such file, or the phone no network.
    if (path.startsWith(menuIcons)) photo.addEventListener('error', () => photo.replaceWith(picture(name)))
    return photo
  }
  let svg = drawn.get(name)
  if (!svg) {
    const holder = document.createElement('template')
    holder.innerHTML = draw(name)
    svg = holder.content.firstElementChild as SVGElement
    svg.classList.add(compositions[name] ? 'artwork' : 'picture')
    if (tones[name]) svg.classList.add(tones[name])
    svg.setAttribute('aria-hidden', 'true')
    drawn.set(name, svg)
  }
  return svg.cloneNode(true) as SVGElement
}

/** The same as an address, for backgrounds and video posters. */
export const pictureUrl = (path: string): string => `data:image/svg+xml,${encodeURIComponent(draw(nameOf(path)))}`
