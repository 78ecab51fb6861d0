import { expect, test } from 'vitest'
import { FrameworkContext } from '../framework/context.ts'
import { ListValue, SystemParameterData } from '../framework/records/foundation.ts'
import { sql } from '../framework/sql.ts'
import { forgetCached } from './cache.ts'
import { loadListValues } from './list-values.ts'
import { listHolds, parameterServicesForOtherCallers, parametersOf, SystemParameters } from './parameters.ts'
import { databaseWith } from './test-database.ts'

const parameter = (subModule: string, key: string, value: string, dataType?: string) =>
  new SystemParameterData().with({ module: 'EXPENSE', subModule, key, value, dataType })

test('switches and code lists are read as the firm writes them', () => {
  const known = new SystemParameters([
    parameter('CLAIM', 'ON', 'TRUE', 'R1, R12'),
    parameter('CLAIM', 'OFF', 'False'),
    parameter('CLAIM', 'TWICE', 'false'),
    parameter('CLAIM', 'TWICE', 'true'),
  ])
  expect(['ON', 'OFF', 'TWICE', 'ABSENT', 'on'].map(key => known.isOn('EXPENSE', 'CLAIM', key))).toEqual([
    true,
    false,
    true,
    false,
    false,
  ])
  expect(known.getSystemParameter('expense', 'CLAIM', 'ON')).toBeUndefined()
  const roles = known.getSystemParameter('EXPENSE', 'CLAIM', 'ON')
  expect(['R1', 'R12', 'R2', ''].map(role => listHolds(roles, 'dataType', role))).toEqual([true, true, false, false])
  expect(listHolds(undefined, 'dataType', '')).toBe(false)
})

test('services see new settings after a download, and not half of them before', async () => {
  const db = await databaseWith({
    fw_system_parameter: [parameter('CLAIM', 'LIMIT', '5'), parameter('TRIP', 'KM', '9')],
  })
  const group = async () => {
    const context = new FrameworkContext().addInputData('SYSTEM_PARAMETER_DATA', parameter('CLAIM', 'LIMIT', ''))
    await parameterServicesForOtherCallers['GET_PARAMETER_VALUE*']?.(context, db)
    const list = context.list(SystemParameterData, 'EXPENSE_CLAIM_LIST').map(one => one.value)
    return [list, context.output(SystemParameterData, 'SYSTEM_PARAMETER_DATA')?.value]
  }
  expect(await group()).toEqual([['5'], '5'])
  await db.write([sql`update fw_system_parameter set value = '7' where submodule = 'CLAIM'`])
  expect(await group()).toEqual([['5'], '5'])
  forgetCached(db)
  expect(await group()).toEqual([['7'], '7'])
  expect((await parametersOf(db)).getSystemParameterValue('EXPENSE', 'TRIP', 'KM')).toBe('9')
})

test('list values come in their order, under both names', async () => {
  const value = (domain: string, code: string, orderByValue: number) =>
    new ListValue().with({ domain, code, orderByValue })
  const db = await databaseWith({ fw_list_value: [value('D', 'b', 10), value('E', 'x', 1), value('D', 'a', 9)] })
  const context = new FrameworkContext().addInputData('LIST_VALUE', new ListValue().with({ domain: 'D' }))
  await loadListValues(context, db)
  for (const list of ['QUERY_DATA_LIST', 'D_LIST'])
    expect(context.list(ListValue, list).map(one => one.code)).toEqual(['a', 'b'])
})
