import { expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { ListView } from './list-view.ts'
import { filterRows } from './filter-rows.ts'
const frame = () => new Promise<void>(r => requestAnimationFrame(() => { const c = new MessageChannel(); c.port1.onmessage = () => r(); c.port2.postMessage(0) }))
test.each([1, 4])('perf x%i', async rate => {
  await (cdp() as any).send('Emulation.setCPUThrottlingRate', { rate })
  const rows = Array.from({ length: 5000 }, (_, i) => `Dr. ${['Meera','Ram','Anil','Sunita'][i % 4]} Nair ${i}`)
  for (const ticked of [undefined, () => false]) {
    const list = new ListView<string>({ text: r => r, ticked })
    list.el.style.height = '500px'
    document.body.append(list.el)
    await frame()
    const out: string[] = []
    const time = async (name: string, run: () => void) => { const t = performance.now(); run(); const js = performance.now() - t; await frame(); out.push(`${name} js ${js.toFixed(1)} all ${(performance.now() - t).toFixed(1)}`) }
    for (let i = 0; i < 3; i++) {
      await time('fill', () => list.setListRows(rows))
      await time('filter m', () => list.setListRows(filterRows(rows, 'm', r => r)))
      await time('filter mee', () => list.setListRows(filterRows(rows, 'mee', r => r)))
      await time('filter meera nair 12', () => list.setListRows(filterRows(rows, 'meera nair 12', r => r)))
      await time('back', () => list.setListRows(filterRows(rows, '', r => r)))
      await time('end', () => list.moveListSelection(4999))
    }
    console.log(rate, !!ticked, '\n' + out.join('\n'))
    list.el.remove()
  }
  expect(1).toBe(1)
})
