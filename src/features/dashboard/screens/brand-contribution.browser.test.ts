import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { BusinessData } from '../../../framework/record.ts'
import { BrandContributionPanel } from './brand-contribution.ts'

test('the chosen sales are drawn in place of the others, and without rows nothing is', async () => {
  const cardio = new BusinessData().setPropertyValue('severity', 'Cardio').setPropertyValue('sum', 42)
  const heard: string[] = []
  const chosen = (panel: BrandContributionPanel) => heard.push(panel.kind)
  document.body.append(new BrandContributionPanel({ Primary: [cardio], Secondary: [] }, { chosen }).el)
  const chart = page.getByRole('img')
  await expect.element(chart).toHaveAccessibleName('sum: Cardio 42')
  await page.getByText('Secondary').click()
  await expect.element(page.getByText('Val.(In Lakhs)')).toBeVisible()
  await expect.poll(() => document.querySelector('.chart')?.classList.contains('empty')).toBe(true)
  expect([heard, document.querySelectorAll('canvas').length]).toEqual([['Secondary'], 1])
})
