import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { strToU8, zipSync } from 'fflate'
import { type Page, pagesOf } from './data/presentations.ts'

const markup = (text: string): string =>
  text.replace(/[&<>"]/g, sign => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' })[sign] ?? '')

/** A colour for each brand, from its folder. */
const hueOf = (path: string): number =>
  (createHash('sha256')
    .update(path.replace(/[^/]*$/, ''))
    .digest()[0] ?? 0) * 1.4

function drawSlide(path: string, [page = { title: '', lines: [] }]: Page[]): string {
  const hue = hueOf(path)
  const lines = page.lines.map((line, i) => `<text x="64" y="${300 + i * 56}" font-size="38">${markup(line)}</text>`)
  const bars = [60, 90, 125, 165].map(
    (height, i) =>
      `<rect x="${640 + i * 68}" y="${540 - height}" width="46" height="${height}" rx="10" fill="hsl(${hue} 55% ${72 - i * 11}%)"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 960 600" width="960" height="600"
    font-family="system-ui,Roboto,sans-serif" fill="#14232e"><rect width="960" height="600" fill="hsl(${hue} 45% 95%)"/>
    <circle cx="850" cy="110" r="190" fill="hsl(${hue} 50% 86%)"/>${bars.join('')}
    <text x="64" y="220" font-size="76" font-weight="700" fill="hsl(${hue} 60% 28%)">${markup(page.title)}</text>
    ${lines.join('')}</svg>`
}

function drawIcon(path: string, [page]: Page[]): string {
  const hue = hueOf(path)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" width="120" height="120">
    <rect width="120" height="120" rx="26" fill="hsl(${hue} 55% 36%)"/><text x="60" y="80" text-anchor="middle" fill="#fff"
    font-family="system-ui,Roboto,sans-serif" font-weight="700" font-size="56">${markup(page?.title.slice(0, 2) ?? '')}</text></svg>`
}

/** A package as players open it: its first page is html/index.html. */
function packPages(path: string, pages: Page[]): Uint8Array<ArrayBuffer> {
  const hue = hueOf(path)
  const sections = pages.map(
    ({ title, lines }, i) =>
      `<details name="page"${i ? '' : ' open'}><summary>${markup(title)}</summary>${lines.map(line => `<p>${markup(line)}</p>`).join('')}</details>`,
  )
  const page = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${markup(pages[0]?.title ?? '')}</title><link rel="stylesheet" href="page.css">
    <body><img src="cover.svg" alt="">${sections.join('')}</body></html>`
  const style = `body{margin:0;font:18px system-ui,Roboto,sans-serif;color:#14232e}img{width:100%}
    details{margin:12px;padding:4px 16px;border-radius:12px;background:hsl(${hue} 45% 95%)}
    summary{padding:12px 0;font-weight:700;color:hsl(${hue} 60% 28%)}`
  const html = { 'index.html': strToU8(page), 'page.css': strToU8(style), 'cover.svg': strToU8(drawSlide(path, pages)) }
  return new Uint8Array(zipSync({ html }))
}

/** One sheet with all pages below each other. */
function printPages(pages: Page[]): string {
  const line = (text: string, size: number, drop: number): string =>
    `/F1 ${size} Tf 0 -${drop} Td (${text.replace(/[\\()]/g, '\\$&')}) Tj`
  const text = pages.flatMap(page => [line(page.title, 26, 60), ...page.lines.map(words => line(words, 15, 30))])
  const content = `BT 60 780 Td ${text.join('\n')} ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, i) => {
    const at = file.length
    file += `${i + 1} 0 obj${object}endobj\n`
    return `${String(at).padStart(10, '0')} 00000 n \n`
  })
  return `${file}xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}

/** A file of the demo firm's presentations, made when it is asked for; undefined for any other path. */
export function makePresentationFile(path: string): string | Uint8Array<ArrayBuffer> | undefined {
  const pages = pagesOf(path)
  if (!pages.length) return undefined
  if (path.endsWith('-icon.svg')) return drawIcon(path, pages)
  if (path.endsWith('.svg')) return drawSlide(path, pages)
  if (path.endsWith('.zip')) return packPages(path, pages)
  if (path.endsWith('.mp4')) return new Uint8Array(readFileSync('demo-server/files/film.mp4'))
  return path.endsWith('.pdf') ? printPages(pages) : undefined
}
