import type { BusinessData } from '../framework/record.ts'

/** One series per value property, or one per value of the grouping property. */
export type SeriesRule = { categoryKey: string } & (
  | { valueKeys: readonly string[] }
  | { groupKey: string; valueKey: string }
)

export interface ChartData {
  categories: string[]
  /** One number per category, 0 where no record has one. */
  series: Map<string, number[]>
}

/** What a chart of these records shows. Of several records for one point the first counts. */
export function chartSeries(records: readonly BusinessData[], rule: SeriesRule): ChartData {
  const textOf = (record: BusinessData, key: string): string => String(record.getPropertyValue(key) ?? '')
  const valuesOf = (key: string): string[] => [...new Set(records.map(record => textOf(record, key)).filter(Boolean))]
  const categories = valuesOf(rule.categoryKey)
  const points = (among: readonly BusinessData[], valueKey: string): number[] =>
    categories.map(category => {
      const record = among.find(record => textOf(record, rule.categoryKey) === category)
      return Number(record ? textOf(record, valueKey) : 0) || 0
    })
  const series =
    'valueKeys' in rule
      ? rule.valueKeys.map(key => [key, points(records, key)] as const)
      : valuesOf(rule.groupKey).map(group => {
          const members = records.filter(record => textOf(record, rule.groupKey) === group)
          return [group, points(members, rule.valueKey)] as const
        })
  return { categories, series: new Map(series) }
}
