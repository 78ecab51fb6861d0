import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { BusinessData } from '../framework/record.ts'
import { type ChartPoint, GroupedSeriesChart } from './chart.ts'

afterEach(() => document.body.replaceChildren())

const rows = (...rows: [severity: string, sum: number][]) =>
  rows.map(([severity, sum]) =>
    new BusinessData()
      .setPropertyValue('category', 'Jan')
      .setPropertyValue('severity', severity)
      .setPropertyValue('sum', sum),
  )

test('a chart says what it shows, follows its records and tells the tapped point', async () => {
  const chart = new GroupedSeriesChart('category', 'severity', 'sum')
  const tapped: ChartPoint[] = []
  chart.title = 'Target vs Primary'
  chart.addChartClickHandler(point => tapped.push(point))
  document.body.append(chart.el)
  chart.fillChartSeries(rows(['Target', 40], ['Primary', 30]))
  await expect.element(page.getByRole('img')).toHaveAccessibleName('Target vs Primary. Target: Jan 40. Primary: Jan 30')

  chart.fillChartSeries(rows(['Primary', 35]))
  const picture = page.getByRole('img', { name: 'Target vs Primary. Primary: Jan 35' })
  await expect.element(picture).toBeVisible()
  await expect
    .poll(async () => {
      await userEvent.click(picture)
      return tapped.at(-1)
    })
    .toEqual({ series: 'Primary', category: 'Jan', value: 35 })
})
