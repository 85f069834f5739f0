import { describe, expect, it } from 'vitest'
import { DocumentStore } from './DocumentStore'
import { LiveQuery } from './LiveQuery'
import { Query, type StructuredQuery } from './Query'
import type { Value } from './Value'
import { editOf, type Write } from './Write'

const root = 'projects/p/databases/(default)/documents'
const name = `${root}/children/7`
const int = (value: number): Value => ({ integerValue: String(value) })
const list = (...values: Value[]): Value => ({ arrayValue: { values } })

describe('a write', () => {
  const old = { age: 9, tags: ['a', 'b'], contacts: { '+15550001': { name: 'Ann', 'a.b': 1 } } }
  const cases: [string, Partial<Write>, object | undefined][] = [
    ['without a mask replaces all', { update: { name, fields: { age: int(1) } } }, { age: 1 }],
    [
      'changes one field whose path has quoted names, one of them with a dot',
      {
        update: {
          name,
          fields: {
            contacts: {
              mapValue: { fields: { '+15550001': { mapValue: { fields: { 'a.b': int(2) } } } } },
            },
          },
        },
        updateMask: { fieldPaths: ['contacts.`+15550001`.`a.b`'] },
      },
      { ...old, contacts: { '+15550001': { name: 'Ann', 'a.b': 2 } } },
    ],
    [
      'deletes fields that the mask has and the write lacks',
      {
        update: { name },
        updateMask: { fieldPaths: ['tags', 'contacts.`+15550001`.name', 'no.ne'] },
      },
      { age: 9, contacts: { '+15550001': { 'a.b': 1 } } },
    ],
    [
      'adds and removes list items, and increments numbers',
      {
        update: { name },
        updateMask: { fieldPaths: [] },
        updateTransforms: [
          {
            fieldPath: 'tags',
            appendMissingElements: { values: [{ stringValue: 'b' }, { stringValue: 'c' }] },
          },
          { fieldPath: 'tags', removeAllFromArray: { values: [{ stringValue: 'a' }] } },
          { fieldPath: 'age', increment: int(2) },
          { fieldPath: 'weight', increment: { doubleValue: 0.5 } },
        ],
      },
      { ...old, age: 11, weight: 0.5, tags: ['b', 'c'] },
    ],
    ['deletes', { delete: name }, undefined],
  ]
  it.each(cases)('%s', (_, write, expected) => {
    const store = new DocumentStore()
    store.set(['children', '7'], old)
    store.commit([editOf(write)])
    expect(store.get(['children', '7'])).toEqual(expected)
  })

  it('that fails undoes the whole commit', () => {
    const store = new DocumentStore()
    const missing = { update: { name: `${root}/children/8` }, currentDocument: { exists: true } }
    const writes = [{ update: { name } }, missing].map(editOf)
    expect(() => store.commit(writes)).toThrow('No document to update')
    expect(store.list(['children'])).toEqual([])
  })
})

it('keeps plain values of every type', () => {
  const store = new DocumentStore()
  const data = {
    text: '👧 \u200fשלום',
    at: new Date(5),
    bytes: new Uint8Array([0, 255]),
    half: 0.5,
    none: null,
    deep: [{ constructor: true }],
  }
  store.set(['a', 'b'], data)
  store.merge(['a', 'b'], { deep: [], more: { x: 1 } })
  store.merge(['a', 'b'], { more: { y: 2 } })
  expect(store.get(['a', 'b'])).toEqual({ ...data, deep: [], more: { x: 1, y: 2 } })
})

describe('a query', () => {
  const store = new DocumentStore()
  const values: Record<string, unknown> = {
    array: ['x', 1],
    emoji: '😀',
    float: 1.5,
    late: '\uffee',
    no: false,
    nothing: null,
    one: 1,
    time: new Date(0),
    two: 2,
    word: 'a',
  }
  for (const [id, value] of Object.entries(values)) store.set(['kinds', id], { value })
  store.set(['kinds', 'other'], { different: 1 })

  const field = { fieldPath: 'value' }
  const ids = { fieldPath: '__name__' }
  const where = (op: string, value: Value, of = field) => ({
    where: { fieldFilter: { field: of, op, value } },
  })
  const reference = (id: string): Value => ({ referenceValue: `${root}/kinds/${id}` })
  const sorted = 'nothing no one float two time word late emoji array'
  const cases: [string, StructuredQuery, string][] = [
    ['all in the order of ids', {}, [...Object.keys(values), 'other'].toSorted().join(' ')],
    [
      'by type, then value; documents without the field are left out',
      { orderBy: [{ field }] },
      sorted,
    ],
    [
      'backwards',
      { orderBy: [{ field, direction: 'DESCENDING' }] },
      sorted.split(' ').toReversed().join(' '),
    ],
    ['>= within its type', where('GREATER_THAN_OR_EQUAL', { doubleValue: 1.5 }), 'float two'],
    [
      '!= leaves out null and missing',
      where('NOT_EQUAL', int(1)),
      'array emoji float late no time two word',
    ],
    ['array-contains', where('ARRAY_CONTAINS', { stringValue: 'x' }), 'array'],
    [
      'ids in a list',
      where('IN', list(reference('two'), reference('gone'), reference('one')), ids),
      'one two',
    ],
    [
      'after a cursor, with a limit',
      {
        orderBy: [{ field }, { field: ids }],
        startAt: { values: [int(1), reference('one')] },
        limit: 2,
      },
      'float two',
    ],
  ]
  it.each(cases)('%s', (_, query, expected) => {
    const wanted = new Query(root, { from: [{ collectionId: 'kinds' }], ...query })
    const found = wanted.run(store.collection('kinds'))
    expect(found.map(({ id }) => id).join(' ')).toBe(expected)
  })

  const filter = (fieldPath: string, op: string) => ({
    fieldFilter: { field: { fieldPath }, op, value: int(1) },
  })
  const both = (...filters: object[]) => ({ where: { compositeFilter: { op: 'AND', filters } } })
  const order = (fieldPath: string, direction?: 'DESCENDING') => ({
    field: { fieldPath },
    direction,
  })
  const ask = (query: object) => () =>
    new Query(root, { from: [{ collectionId: 'kinds' }], ...query })
  it.each([
    both(filter('a', 'EQUAL'), filter('b', 'EQUAL')),
    { ...both(filter('a', 'LESS_THAN')), orderBy: [order('a'), order('__name__')] },
    { orderBy: [order('a', 'DESCENDING'), order('__name__', 'DESCENDING')] },
  ])('may use the indexes of single fields: %j', (query) => {
    expect(ask(query)).not.toThrow()
  })

  it.each([
    both(filter('a', 'EQUAL'), filter('b', 'LESS_THAN')),
    both(filter('a', 'EQUAL'), filter('b', 'ARRAY_CONTAINS')),
    both(filter('a', 'LESS_THAN'), filter('b', 'LESS_THAN')),
    { ...both(filter('a', 'EQUAL')), orderBy: [order('b')] },
    { orderBy: [order('a'), order('b')] },
    { orderBy: [order('a', 'DESCENDING'), order('__name__')] },
    { orderBy: [order('__name__', 'DESCENDING')] },
  ])('is refused if it needs an index of its own: %j', (query) => {
    expect(ask(query)).toThrow('The query requires an index')
  })

  it('refuses a filter that it does not know', () => {
    const query = { from: [{ collectionId: 'kinds' }], ...where('SOUNDS_LIKE', int(1)) }
    expect(() => new Query(root, query)).toThrow('Unknown filter: SOUNDS_LIKE')
  })
})

it('the followed result of a limited query always equals a new result', () => {
  const store = new DocumentStore()
  const query = new Query(root, {
    from: [{ collectionId: 'messages' }],
    orderBy: [{ field: { fieldPath: 'at' }, direction: 'DESCENDING' }],
    limit: 3,
  })
  const live = new LiveQuery(query, store.collection('messages'))
  const seen = new Map<string, unknown>()
  store.onCommit((changes) => {
    for (const change of changes) {
      const { entered, left } = live.follow(change)
      for (const path of left) expect(seen.delete(path)).toBe(true)
      for (const { path, updateTime } of entered) seen.set(path, updateTime)
    }
  })

  let random = 1
  const next = (below: number) => (random = (random * 48271) % 2147483647) % below
  for (let step = 0; step < 500; step++) {
    const path = ['messages', String(next(8))]
    if (next(3)) store.set(path, next(5) ? { at: next(6) } : {})
    else store.delete(path)
    const expected = query.run(store.collection('messages'))
    expect(new Map(expected.map((one) => [one.path, one.updateTime]))).toEqual(new Map(seen))
  }
})

it('tells every listener about changes in order, even if one of them writes', () => {
  const store = new DocumentStore()
  const heard: unknown[] = []
  store.onChange(({ after }) => after?.['step'] === 1 && store.set(['a', 'b'], { step: 2 }))
  const stop = store.onChange(({ before, after }) =>
    heard.push([before?.['step'], after?.['step']]),
  )
  store.set(['a', 'b'], { step: 1 })
  stop()
  store.delete(['a', 'b'])
  expect(heard).toEqual([
    [undefined, 1],
    [1, 2],
  ])
})
