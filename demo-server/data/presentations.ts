import { addDays } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { brands, products } from './products.ts'

export interface Page {
  title: string
  lines: string[]
}

/** What each brand's presentation says, beside its name. */
const claims: Record<string, string[]> = {
  BR1: ['One tablet a day', 'Steady pressure for 24 hours', 'Start with 5 mg, review after four weeks'],
  BR2: ['Sugar under control, meal by meal', 'Slow release, gentle on the stomach', '500 mg with the evening meal'],
  BR3: ['Relief that starts within the half-hour', 'Tablets, gel and drops', 'One tablet up to four times a day'],
  BR4: ['Nights without a cough', 'A syrup that children take', '10 mg in the evening'],
  BR5: ['Rest for a sour stomach', 'Works through the night', '40 mg before breakfast'],
  BR6: ['Bones that carry a long life', 'Calcium with vitamin D3', 'One tablet with each main meal'],
  BR7: ['What the daily plate leaves out', 'Twelve vitamins, eight minerals', 'One tablet after breakfast'],
  BR8: ['Skin that keeps its water', 'Without perfume', 'Morning and evening on dry skin'],
}

const welcome = { code: 'WEL001', name: 'Welcome', division: '', speciality: '' }
const welcomePage: Page = {
  title: 'Umbrix Healthcare',
  lines: ['Good to see you, doctor', 'Eight brands for everyday practice', 'Invented for this demonstration'],
}

/** Where the server has the files of a brand. */
const folderOf = (code: string): string => `detailing/${code}`

/** The files of the firm's messages. */
const messages: Record<string, Page> = {
  'BroadCasting/price-list.pdf': {
    title: 'New price list',
    lines: products.map(({ name, mrp }) => `${name}: ${mrp}`),
  },
  'BroadCasting/brand.svg': { title: 'Corvelin', lines: ['Our brand of the month', 'Talk about it in every call'] },
}

/** The pages of a file such as "detailing/BR1/corvelin-2.svg"; a number names one of them. */
export function pagesOf(path: string): Page[] {
  const message = messages[path]
  if (message) return [message]
  const [, code = '', number] = /^detailing\/(\w+)\/\w+-(\d*)/.exec(path) ?? []
  if (code === welcome.code) return [welcomePage]
  const brand = brands.find(brand => brand.code === code)
  const lines = claims[code]
  if (!brand || !lines) return []
  const pages = [
    { title: brand.name, lines: lines.slice(0, 1) },
    { title: `Why ${brand.name}`, lines: lines.slice(0, 2) },
    { title: 'How to take it', lines: lines.slice(2) },
  ]
  return number ? pages.slice(+number - 1, +number) : pages
}

/** Phones unpack packages into one folder, so that names are the brand's own. */
const fileOf = (name: string, ending: string): string => `${name.toLowerCase()}-${ending}`

const files = [
  ['1.svg', 'Image', 'Title'],
  ['2.svg', 'Image', 'Reasons'],
  ['3.svg', 'Image', 'Dosage'],
  ['guide.zip', 'Html', 'Guide to tap through'],
  ['leaflet.pdf', 'pdf', 'Leaflet'],
  ['film.mp4', 'video', 'How it works'],
] as const

export const rows: Area = today => {
  const all = [welcome, ...brands]
  const changed = addDays(today, -20)
  return {
    sfa_detailing: all.map((brand, i) => ({
      id: `DT-${brand.code}`,
      detailingCode: brand.code,
      detailingName: brand.name,
      detailingLabel: brand.name.toUpperCase(),
      description: brand.name,
      divisionCode: brand.division || undefined,
      specialityCode: brand.speciality || undefined,
      defaultPromotionType: i % 2 === 1,
      orderby: i,
      status: 'Active',
      lastModifiedOn: changed,
    })),
    sfa_detailing_icon: all.map(({ code, name }) => ({
      id: `DI-${code}`,
      detailingId: `DT-${code}`,
      detailingCode: code,
      detailingLabel: name.toUpperCase(),
      detailingName: name,
      detailingIcon: name,
      fileName: fileOf(name, 'icon.svg'),
      filePath: folderOf(code),
    })),
    sfa_detailing_content: all.flatMap(({ code, name }) =>
      files.slice(0, code === welcome.code ? 1 : files.length).map(([ending, mimeType, description], i) => ({
        id: `DC-${code}-${i + 1}`,
        contentID: `DC-${code}-${i + 1}`,
        detailingId: `DT-${code}`,
        detailingCode: code,
        displayOrder: String(i + 1),
        mimeType,
        description,
        fileName: fileOf(name, ending),
        filePath: folderOf(code),
        lastModifiedOn: changed,
      })),
    ),
  }
}
