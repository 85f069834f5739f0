import { expect, test } from 'vitest'
import { Rows } from './Rows'

test('rows with the same id, or without one, get different keys', () => {
  const of = [{ id: 1 }, { id: 1 }, {}, { id: 2 }, { id: 1 }]
  const rows = Rows<{ id?: number }>({ of, keyOf: ({ id }) => id, children: () => null })
  expect(new Set(rows.map(({ key }) => key)).size).toBe(5)
})
