import { expect, test } from 'vitest'
import { text } from '@/core/records/fields'
import { record } from '@/core/records/record'
import { ResponseEntity } from './ResponseEntity'

const Child = record('Child', { name: text('name') })
const read = (reply: object) =>
  ResponseEntity.fromJson(reply as Record<string, unknown>, Child.fromJson)

test.each([
  [{ code: '1000' }, true, undefined, ''],
  [{ code: 1000, msg: 'ok' }, true, undefined, 'ok'],
  [{ code: 1000.5 }, false, 400, ''],
  [{ code: 1001 }, false, 400, ''],
  [{ msg: 'No' }, false, 400, 'No'],
])('%j succeeds: %s', (reply, success, statusCode, message) => {
  expect(read(reply)).toMatchObject({ success, message })
  expect(read(reply).statusCode).toBe(statusCode)
})

test('objects, lists and nested lists are decoded into fields of their own', () => {
  const mia = { name: 'Mia' }
  expect(read({ code: '1000', data: mia })).toMatchObject({ data: mia, dataList: [] })
  expect(read({ code: '1000', data: [mia, mia] })).toMatchObject({ dataList: [mia, mia] })
  expect(read({ code: '1000', data: [[mia], ['a', 'b']] }).nestedLists).toEqual([[mia], ['a', 'b']])
})

test('an unreadable row doesn’t hide the others, but a list in another format is no success', () => {
  const [mia, odd] = [{ name: 'Mia' }, { name: 1 }]
  expect(read({ code: '1000', data: [odd, mia, null] }).dataList).toEqual([mia])
  expect(() => read({ code: '1000', data: [odd, odd] })).toThrow('Child.name')
})

test('undecodable data makes a success throw, while a failure keeps its message', () => {
  expect(() => read({ code: '1000', data: { name: 1 } })).toThrow('Child.name')
  expect(read({ code: '1', msg: 'Closed', data: { name: 1 } })).toMatchObject({
    message: 'Closed',
    statusCode: 400,
  })
})
