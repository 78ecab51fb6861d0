import { expect, test } from 'vitest'
import { CommentsData, OlviMasterData } from './doctor-profiles.ts'

test('the programme travels behind the approval comments and before the chemist and customer', () => {
  const sent = [OlviMasterData, CommentsData].map(c => c.shape.rpcOrder.map(p => p.name).slice(0, 5))
  expect(sent).toEqual([
    ['accountManagerCode', 'olviDate', 'olviId', 'customerCode', 'divisionCode'],
    ['accountManagerCode', 'approvalcomments', 'olviComments', 'olviId', 'customerCode'],
  ])
})
