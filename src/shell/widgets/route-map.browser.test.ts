import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { Route } from '../../platform/index.ts'
import { Panel } from '../../toolkit/panel.ts'
import { maps } from '../maps.ts'
import { routeMap } from './route-map.ts'

const stop = (name: string, latitude: number) => ({ name, latitude, longitude: 77.5 })
const here = { latitude: 17.6, longitude: 77.5 }
const p = stop('P', 17.62)
const q = stop('<i>Q</i>', 17.61)
const signs = () => [...document.querySelectorAll('.leaflet-marker-icon')].map(sign => sign.ariaLabel)

let area: Panel
beforeEach(() => {
  area = new Panel()
  area.el.style.height = '600px'
  document.body.append(area.el)
})
afterEach(() => {
  vi.restoreAllMocks()
  document.body.replaceChildren()
})

test('places are named in the order of the road, and what the service says stays text', async () => {
  const leg = (from: string, to: string, metres: number) => ({ from, to, metres })
  const route: Route = {
    order: [1, 0],
    legs: [leg('Home, India', '1 <b>Mill</b> Road, Kesarpur, Suvarna, India', 850), leg('Q, India', 'P, India', 1240)],
    line: [
      [17.6, 77.5],
      [17.62, 77.5],
    ],
  }
  const asked = vi.spyOn(maps, 'findRoute').mockResolvedValue(route)
  const list = new Panel()
  document.body.append(list.el)
  expect(await routeMap(area, here, [p, q], { list })).toEqual([q, p])
  expect(asked).toHaveBeenCalledWith(here, [p, q], q, true)
  await expect.poll(signs).toEqual(['My Location', 'B <i>Q</i>', 'C P'])
  await page.getByRole('button', { name: 'B <i>Q</i>' }).click()
  await expect
    .poll(() => [...document.querySelectorAll('.map-info > *')].map(line => line.textContent))
    .toEqual(['<i>Q</i>', '1 <b>Mill</b> Road,', 'Kesarpur,', 'Suvarna,'])
  expect(list.children.map(({ el }) => el.textContent?.split('\n'))).toEqual([
    ['Stop: 1', 'Home, India to 1 <b>Mill</b> Road, Kesarpur, Suvarna, India', '850 m'],
    ['Stop: 2', 'Q, India to P, India', '1.2 km'],
  ])
})

test('without the maps service the places still stand in a short order, on straight lines', async () => {
  vi.spyOn(maps, 'findRoute').mockResolvedValue(undefined)
  const far = stop('Far', 17.63)
  expect(await routeMap(area, here, [p, q, far])).toEqual([q, p, far])
  await expect.poll(signs).toEqual(['My Location', 'B <i>Q</i>', 'C P', 'D Far'])
  await expect.element(page.getByRole('status')).toHaveTextContent('straight lines')
  await routeMap(area, here, [p])
  await expect.poll(signs).toEqual(['My Location', 'A P'])
})

test('stops at one place share a pin that tells of each', async () => {
  vi.spyOn(maps, 'findRoute').mockResolvedValue(undefined)
  await routeMap(area, p, [q, { ...q, name: 'R' }, p], { inOrder: true })
  await expect.poll(signs).toEqual(['A, D P', 'B, C <i>Q</i>, R'])
  await page.getByRole('button', { name: 'B, C' }).click()
  await expect
    .poll(() => [...document.querySelectorAll('.map-info > *')].map(line => line.textContent))
    .toEqual(['B - <i>Q</i>', 'C - R'])
})

test('among more places than a road takes, those have their names for which there is room', async () => {
  const asked = vi.spyOn(maps, 'findRoute').mockResolvedValue(undefined)
  const shops = Array.from({ length: 900 }, (_, i) => ({
    name: `Shop ${i}`,
    latitude: 17 + ((i * 37) % 101) / 100,
    longitude: 77 + ((i * 53) % 97) / 100,
  }))
  await routeMap(area, here, [...shops, { name: 'Far away', latitude: 17.5, longitude: 80 }])
  const shown = () => [...document.querySelectorAll('.map-name.shown')]
  await expect.poll(shown).not.toEqual([])
  const boxes = shown().map(name => name.getBoundingClientRect())
  for (const [i, a] of boxes.entries())
    for (const b of boxes.slice(i + 1))
      expect(a.left < b.right && b.left < a.right && a.top + 6 < b.bottom && b.top + 6 < a.bottom).toBe(false)
  expect(shown().map(name => name.textContent)).toContain('Far away')
  expect(asked).not.toHaveBeenCalled()
})
