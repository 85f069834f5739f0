import { expect, test } from 'vitest'
import { Rows } from './Rows'

test('rows that the server has numbered alike, or not at all, can be told apart', () => {
  const of = [{ id: 1 }, { id: 1 }, {}, { id: 2 }, { id: 1 }]
  const rows = Rows<{ id?: number }>({ of, keyOf: ({ id }) => id, children: () => null })
  expect(new Set(rows.map(({ key }) => key)).size).toBe(5)
})
