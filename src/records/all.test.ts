import { expect, test } from 'vitest'
import { FrameworkContext } from '../framework/context.ts'
import { Decimal } from '../framework/decimal.ts'
import type { BusinessData, RecordClass, ResolvedProp, Shape } from '../framework/record.ts'
import { readRequest, writeRequest } from '../framework/wire.ts'
import { readRpc, writeRpc } from '../framework/wire-rpc.ts'
import * as all from './all.ts'
import { loadRecords } from './index.ts'

const make = await loadRecords()

const values = {
  text: (name: string) => name,
  integer: () => 7,
  long: () => 2n ** 62n,
  double: () => 0.5,
  bigInteger: () => 2n ** 70n,
  decimal: () => Decimal.from('1.50'),
  boolean: () => true,
  date: () => new Date(2016, 2, 5, 14, 30),
  day: () => new Date(2016, 2, 5),
  timestamp: () => new Date(2016, 2, 5, 14, 30),
  list: () => [1, 2],
  record: () => new all.Phone(),
  map: () => new Map([['a', 'b']]),
}
const isPlain = (p: ResolvedProp): boolean => !['list', 'record', 'map'].includes(p.kind)

interface Way {
  travel(sent: BusinessData, Class: RecordClass): BusinessData | undefined
  carries(p: ResolvedProp, shape: Shape): boolean
}
const ways: Record<string, Way> = {
  text: {
    travel(sent, Class) {
      const read = new Class()
      read.setKeyValue(sent.getKeyValue())
      return read
    },
    carries: (p, { textOrder, textKeys }) =>
      isPlain(p) && !p.text && textOrder.includes(p) && textKeys.has(p.textKey ?? p.key),
  },
  JSON: {
    travel(sent, Class) {
      const read = new FrameworkContext()
      const request = new FrameworkContext().addInputData('X', sent)
      readRequest(writeRequest(request), read, make)
      return read.input(Class, 'X')
    },
    carries: isPlain,
  },
  RPC: {
    travel(sent, Class) {
      return readRpc(writeRpc(new FrameworkContext().addInputData('X', sent)), make).input(Class, 'X')
    },
    carries: (p, { rpcOrder }) => p.base || rpcOrder.includes(p),
  },
}

test.each(Object.entries(ways))('every record keeps every property in its %s form', (_, { travel, carries }) => {
  const lost = Object.values(all).flatMap((Class: RecordClass) => {
    const props = [...Class.shape.byKey.values()]
    const sent = new Class()
    for (const { name, kind } of props) Object.assign(sent, { [name]: values[kind](name) })
    const read = travel(sent, Class)
    const differs = (name: string): boolean => String(read?.[name as 'createdBy']) !== String(sent[name as 'createdBy'])
    return props.filter(p => carries(p, Class.shape) && differs(p.name)).map(p => `${Class.wireName} ${p.name}`)
  })
  expect(lost).toEqual([])
})
