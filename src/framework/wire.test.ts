import { expect, test } from 'vitest'
import { FrameworkContext, ReturnMessage } from './context.ts'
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
import { readEnvelope, readRpc, writeEnvelope, writeRpc } from './wire.ts'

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
  const context = new FrameworkContext({ module: 'CALL_MANAGER', serviceId: 'S', userId: 'u1' })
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
      readEnvelope(writeEnvelope(c), read, make, false)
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
  expect(read.header).toMatchObject({ module: 'CALL_MANAGER', serviceId: 'S', userId: 'u1' })
})

test('an answer keeps the service id, replaces the status and turns line breaks into blanks', () => {
  const answer = new FrameworkContext({ module: 'M' }).addOutputData('TEXT', 'a\r\nb')
  answer.refuse('No')
  answer.returnStatus.messages.push(new ReturnMessage().with({ message: 'why' }))
  const context = request()
  readEnvelope(writeEnvelope(answer, true), context, make)
  expect([context.code, context.message, context.returnStatus.messages[0]?.message]).toEqual(['99999', 'No', 'why'])
  expect([context.header.serviceId, context.header.userId, context.outputData.get('TEXT')]).toEqual([
    'S',
    undefined,
    'a  b',
  ])
})

test.each([
  '',
  'null',
  '{}',
  '{"_header":{}}',
  '{"_header":{"returnStatus":{}},"_RESPONSE_DATA":{"A":{"_type":"java.util.date","_value":"x"}}}',
])('an unreadable answer %s changes nothing', source => {
  const context = request()
  expect(() => readEnvelope(source, context, make)).toThrow()
  expect([context.code, context.header.module]).toEqual(['00000', 'CALL_MANAGER'])
})
