import { expect, test, vi } from 'vitest'
import { FrameworkContext } from './context.ts'
import { Decimal } from './decimal.ts'
import {
  type BusinessData,
  bigInteger,
  boolean,
  date,
  decimal,
  double,
  integer,
  listOf,
  record,
  recordOf,
  text,
} from './record.ts'
import { ReturnMessage } from './records/foundation.ts'
import { readAnswer, readRequest, writeAnswer, writeRequest } from './wire.ts'
import { readRpc, writeRpc } from './wire-rpc.ts'

/** The class name holds "date" and "long", which no tag test may fall for. */
class Line extends record('test.longupdate.Line', {
  id: text,
  count: integer,
  row: bigInteger,
  price: decimal,
  share: double,
  open: boolean,
  day: date,
  inner: recordOf<BusinessData>(),
  lines: listOf<BusinessData>(),
}) {}

const make = (name: string) => (name === Line.wireName ? new Line() : null)
const full = () =>
  new Line().with({
    id: `it's "so" \\ `,
    count: 0,
    row: 2n ** 70n,
    price: Decimal.from('1.50'),
    share: 0.5,
    open: false,
    day: new Date(5),
    createdBy: 'E1',
  })

function request(): FrameworkContext {
  const context = new FrameworkContext({ module: 'CALL_MANAGER', serviceId: 'S', userID: 'u1' })
  const line = full().with({ inner: full(), lines: [full(), full()] })
  line.setPropertyValue('extra', 'free')
  return context
    .addInputData('LINE', line)
    .addInputData('NAMES', new Map([['a', 'b']]))
    .addInputListData('LINES', [full()])
}

test.each([
  [
    'JSON',
    (c: FrameworkContext) => {
      const read = new FrameworkContext()
      readRequest(writeRequest(c), read, make)
      return read
    },
  ],
  ['RPC', (c: FrameworkContext) => readRpc(writeRpc(c), make)],
])('a request goes over %s and back with every type of value', (_name, travel) => {
  const read = travel(request())
  const line = read.input(Line, 'LINE')
  const expected = full()
  for (const found of [line, line?.inner as Line, line?.lines?.[1] as Line, read.inputList(Line, 'LINES')[0]])
    for (const name of ['id', 'count', 'row', 'share', 'open', 'day', 'createdBy'] as const)
      expect(found?.[name], name).toEqual(expected[name])
  expect(String(line?.price)).toBe('1.50')
  expect(line?.getPropertyValue('extra')).toBe('free')
  expect(read.inputData.get('NAMES')).toEqual(new Map([['a', 'b']]))
  expect(read.header).toMatchObject({ module: 'CALL_MANAGER', serviceId: 'S', userID: 'u1' })
})

test('an answer keeps the service id, replaces the status and turns line breaks into blanks', () => {
  const answer = new FrameworkContext({ module: 'M' }).addOutputData('TEXT', 'a\r\nb')
  answer.refuse('No')
  answer.returnStatus.messages.push(new ReturnMessage().with({ message: 'why' }))
  const context = request()
  readAnswer(writeAnswer(answer), context, make)
  expect([context.code, context.message, context.returnStatus.messages[0]?.message]).toEqual(['99999', 'No', 'why'])
  expect([context.header.serviceId, context.header.userID, context.outputData.get('TEXT')]).toEqual([
    'S',
    undefined,
    'a  b',
  ])
})

test('what a header leaves empty is missing, and a switch there needs no quotes', () => {
  const context = request()
  readAnswer(
    '{"_header":{"sessionID":null,"sequence":7,"passwordChangeRequired":true,"returnStatus":{}}}',
    context,
    make,
  )
  const { sessionID, sequence } = context.header
  expect([sessionID, sequence, context.passwordChangeRequired]).toEqual([undefined, '7', true])
})

test.each([
  '',
  'null',
  '{}',
  '{"_header":{}}',
  '{"_header":{"returnStatus":{"returnMessage":[{"message":"why","rollBackRequired":false,"markAsFailure":false}]}}}',
])('an unreadable answer %s changes nothing', source => {
  const context = request()
  expect(() => readAnswer(source, context, make)).toThrow()
  expect([context.code, context.header.module]).toEqual(['00000', 'CALL_MANAGER'])
})

test('a value of a foreign server is what its property is, and costs nothing else when nobody can read it', () => {
  const silent = vi.spyOn(console, 'error').mockImplementation(() => {})
  const day = new Date(2026, 2, 1, 9, 5)
  const cases: [key: keyof Line, type: string, value: unknown, read: unknown][] = [
    ['count', 'java.math.BigDecimal', '5.0', 5],
    ['count', 'java.lang.Integer', 'NA', undefined],
    ['count', 'java.lang.Integer', 5.5, undefined],
    ['count', 'java.lang.Long', 5_000_000_000, 5_000_000_000],
    ['row', 'java.lang.Long', '1766470000000123456', 1766470000000123456n],
    ['id', 'java.lang.Long', '1766470000000123456', '1766470000000123456'],
    ['price', 'java.lang.Double', '1.5E-3', Decimal.from('0.0015')],
    ['day', 'java.lang.Long', day.getTime(), day],
    ['day', 'java.lang.String', '01/03/2026 09:05:00', day],
    ['day', 'java.util.Date', '9000000000000000', undefined],
    ['inner', 'java.lang.String', 'none', undefined],
  ]
  for (const [key, _type, _value, expected] of cases) {
    const item = [
      { [key]: { _type, _value } },
      { createdBy: { _type: 'java.lang.String', _value: 'E1' } },
      { open: null },
    ]
    const list = { _type: 'arraylist', _value: { _simpleName: Line.wireName, _value: [item] } }
    const misspelt = { ...list, _value: { _simpleName: 'test.Lime', _value: [item] } }
    const context = new FrameworkContext()
    const answer = {
      _header: { returnStatus: {} },
      _RESPONSE_LIST_DATA: { LINES: list, NONE: null, MISSPELT: misspelt },
    }
    readAnswer(JSON.stringify(answer), context, make)
    const [line] = context.list(Line, 'LINES')
    expect([String(line?.[key]), line?.createdBy], `${key} ${_value}`).toEqual([String(expected), 'E1'])
  }
  const told = silent.mock.calls.flat()
  expect(told).toContain('count was left out: "NA" is no number')
  expect(told).toContain('MISSPELT was left out: the client doesn\'t know the class "test.Lime"')
  silent.mockRestore()
})

test('numbers of any length keep their digits, as texts and as bare numbers, in records and in rows', () => {
  const digits = '1766470000000123456'
  const numbers = `{"row":{"_type":"java.lang.Long","_value":${digits}}},{"free":{"_type":"long","_value":"${digits}"}},
    {"id":{"_type":"java.lang.String","_value":"No: 1234567890123456 \\" 1"}},{"count":{"_type":"java.lang.Long","_value":"NA"}}`
  const source = `{"_header":{"returnStatus":{}},"_RESPONSE_LIST_DATA":{"LINES":
    {"_type":"arraylist","_value":{"_simpleName":"${Line.wireName}","_value":[[${numbers}]]}}}}`
  const context = new FrameworkContext()
  const rows = new FrameworkContext()
  readAnswer(source, context, make)
  const [line] = context.list(Line, 'LINES')
  expect([line?.row, line?.getPropertyValue('free'), line?.id]).toEqual([
    BigInt(digits),
    BigInt(digits),
    'No: 1234567890123456 " 1',
  ])
  rows.wireLists = new Map()
  readAnswer(source, rows, make)
  const known = ['row', 'free', 'count']
  expect(rows.wireLists.get('LINES')?.rows(known)).toEqual({ columns: known, rows: [[digits, digits, null]] })

  const long = 'a\\"1234567890123456'.repeat(1e6)
  readAnswer(source.replace('No: ', long), context, make)
  expect(context.list(Line, 'LINES')[0]?.id?.length).toBe(long.length - 1e6 + 20)

  const sent = writeRpc(new FrameworkContext().addInputData('LINE', new Line().with({ row: BigInt(digits), count: 1 })))
  const bare = sent.replace(`{"bigInteger":"${digits}"}`, digits).replace('{"integer":"1"}', '{"integer":"NA"}')
  const read = readRpc(bare, make).input(Line, 'LINE')
  expect([read?.row, read?.count]).toEqual([BigInt(digits), undefined])
})
