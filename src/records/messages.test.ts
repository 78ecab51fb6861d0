import { expect, test } from 'vitest'
import { Broadcasting, BroadcastViewDetails } from './messages.ts'

test('names that the server joins to a broadcast are read and sent, but no columns', () => {
  for (const Class of [Broadcasting, BroadcastViewDetails]) {
    const read = new Class()
    read.setKeyValue('roleName=R;hqName=H;')
    expect(read.getKeyValue()).toBe('roleName=R;hqName=H;')
    expect(read.columnList).not.toContain('roleName')
    expect(Class.shape.rpcOrder.map(p => p.name)).toContain('roleName')
  }
})
