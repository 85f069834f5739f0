import { compareTexts, compareValues, isEqual, isSameType } from './compareValues'
import type { Collection, StoredDocument } from './DocumentStore'
import { parseFieldPath, readField } from './fieldPath'
import { pathOf } from './names'
import { DatabaseRefusal } from './Refusal'
import type { Value } from './Value'

/** A query as the client sends it. */
export interface StructuredQuery {
  from?: { collectionId: string; allDescendants?: boolean }[]
  where?: Filter
  orderBy?: { field: Field; direction?: 'ASCENDING' | 'DESCENDING' }[]
  limit?: number | { value: number }
  startAt?: Cursor
  endAt?: Cursor
}

interface Field {
  fieldPath: string
}

interface Filter {
  compositeFilter?: { op: string; filters: Filter[] }
  fieldFilter?: { field: Field; op: string; value: Value }
  unaryFilter?: { field: Field; op: string }
}

interface Cursor {
  values?: Value[]
  before?: boolean
}

interface Order {
  field: Field
  read: Reader
  sign: 1 | -1
}

const idField = '__name__'

type Reader = (document: StoredDocument) => Value | undefined
type Test = (document: StoredDocument) => boolean

const isNull = (value: Value) => 'nullValue' in value

const operators: Record<string, (value: Value, operand: Value) => boolean> = {
  EQUAL: isEqual,
  NOT_EQUAL: (value, operand) => !isNull(value) && !isEqual(value, operand),
  LESS_THAN: (value, operand) => isSameType(value, operand) && compareValues(value, operand) < 0,
  LESS_THAN_OR_EQUAL: (value, operand) =>
    isSameType(value, operand) && compareValues(value, operand) <= 0,
  GREATER_THAN: (value, operand) => isSameType(value, operand) && compareValues(value, operand) > 0,
  GREATER_THAN_OR_EQUAL: (value, operand) =>
    isSameType(value, operand) && compareValues(value, operand) >= 0,
  IN: (value, operand) => itemsOf(operand).some((item) => isEqual(item, value)),
  ARRAY_CONTAINS: (value, operand) => itemsOf(value).some((item) => isEqual(item, operand)),
}

const notANumber: Value = { doubleValue: 'NaN' }

const unaryOperators: Record<string, (value: Value) => boolean> = {
  IS_NULL: isNull,
  IS_NOT_NULL: (value) => !isNull(value),
  IS_NAN: (value) => isEqual(value, notANumber),
  IS_NOT_NAN: (value) => !isNull(value) && !isEqual(value, notANumber),
}

const itemsOf = (value: Value) => ('arrayValue' in value ? (value.arrayValue.values ?? []) : [])

/** Selects and sorts documents of one collection. */
export class Query {
  readonly collection: string
  readonly limit: number
  /** Set if the query asks for documents by id, so that no search is needed. */
  ids?: string[]
  private readonly tests: Test[]
  private readonly orders: Order[]

  constructor(parent: string, query: StructuredQuery) {
    const [from] = query.from ?? []
    if (!from || from.allDescendants) {
      throw new DatabaseRefusal('INVALID_ARGUMENT', 'Only a single collection can be queried')
    }
    if (needsOwnIndex(query)) {
      throw new DatabaseRefusal('FAILED_PRECONDITION', 'The query requires an index')
    }
    this.collection = [pathOf(parent), from.collectionId].filter(Boolean).join('/')
    this.limit = (typeof query.limit === 'object' ? query.limit.value : query.limit) ?? Infinity
    this.orders = (query.orderBy ?? []).map(({ field, direction }) => ({
      field,
      read: reader(field),
      sign: direction === 'DESCENDING' ? -1 : 1,
    }))
    this.tests = this.orders.map(
      ({ read }) =>
        (document) =>
          read(document) !== undefined,
    )
    if (query.where) this.tests.push(this.test(query.where))
    if (query.startAt) {
      const compare = this.comparison(query.startAt)
      const least = query.startAt.before ? 0 : 1
      this.tests.push((document) => compare(document) >= least)
    }
    if (query.endAt) {
      const compare = this.comparison(query.endAt)
      const most = query.endAt.before ? -1 : 0
      this.tests.push((document) => compare(document) <= most)
    }
  }

  static forDocument(name: string): Query {
    const parent = name.split('/').slice(0, -2).join('/')
    const [collectionId = '', id = ''] = name.split('/').slice(-2)
    const query = new Query(parent, { from: [{ collectionId }] })
    query.ids = [id]
    query.tests.push((document) => document.id === id)
    return query
  }

  matches(document: StoredDocument): boolean {
    return this.tests.every((test) => test(document))
  }

  /** Never returns 0 for two documents, so that each one can be found again in a sorted list. */
  readonly compare = (a: StoredDocument, b: StoredDocument): number => {
    for (const { read, sign } of this.orders) {
      const difference = compareValues(read(a)!, read(b)!)
      if (difference) return difference * sign
    }
    return compareTexts(a.id, b.id) * (this.orders.at(-1)?.sign ?? 1)
  }

  /** All matching documents, unsorted and regardless of the limit. */
  search({ documents }: Collection): StoredDocument[] {
    const candidates = this.ids
      ? this.ids.flatMap((id) => documents.get(id) ?? [])
      : [...documents.values()]
    return candidates.filter((document) => this.matches(document))
  }

  run(collection: Collection): StoredDocument[] {
    return this.search(collection).toSorted(this.compare).slice(0, this.limit)
  }

  private test({ compositeFilter, fieldFilter, unaryFilter }: Filter): Test {
    if (compositeFilter?.op === 'AND') {
      const tests = compositeFilter.filters.map((filter) => this.test(filter))
      return (document) => tests.every((test) => test(document))
    }
    if (fieldFilter && Object.hasOwn(operators, fieldFilter.op)) {
      const { field, op, value } = fieldFilter
      const operand = operandFor(field, value)
      if (field.fieldPath === idField && (op === 'IN' || op === 'EQUAL')) {
        const ids = op === 'IN' ? itemsOf(operand) : [operand]
        this.ids = [...new Set(ids.flatMap((id) => ('stringValue' in id ? id.stringValue : [])))]
      }
      return tested(field, (own) => operators[op]!(own, operand))
    }
    if (unaryFilter && Object.hasOwn(unaryOperators, unaryFilter.op)) {
      return tested(unaryFilter.field, unaryOperators[unaryFilter.op]!)
    }
    const { op } = compositeFilter ?? fieldFilter ?? unaryFilter ?? { op: 'none' }
    throw new DatabaseRefusal('INVALID_ARGUMENT', `Unknown filter: ${op}`)
  }

  /**
   * Returns a function that tells whether a document is before (negative), at (0) or after the cursor.
   */
  private comparison({ values = [] }: Cursor): (document: StoredDocument) => number {
    const bounds = this.orders.slice(0, values.length).map(({ field, read, sign }, at) => ({
      read,
      sign,
      value: operandFor(field, values[at]!),
    }))
    return (document) => {
      for (const { read, sign, value } of bounds) {
        const difference = compareValues(read(document)!, value)
        if (difference) return difference * sign
      }
      return 0
    }
  }
}

const equalities = ['EQUAL', 'IN', 'IS_NULL', 'IS_NAN']

/**
 * Databases have an index for each single field and combine these only for equalities. Any other query over
 * several fields needs an index that somebody has to create, and is refused without it.
 */
function needsOwnIndex({ where, orderBy = [] }: StructuredQuery): boolean {
  const filters = where ? filtersIn(where) : []
  const isEquality = ({ op }: { op: string }) => equalities.includes(op)
  const sorted = [...filters.filter((one) => !isEquality(one)), ...orderBy]
    .map(({ field }) => field.fieldPath)
    .filter((path) => path !== idField)
  const equal = filters.filter(isEquality).map(({ field }) => field.fieldPath)
  const directions = new Set(orderBy.map(({ direction = 'ASCENDING' }) => direction))
  return (
    new Set(sorted).size > 1 ||
    (sorted.length > 0 && equal.some((path) => path !== sorted[0])) ||
    directions.size > 1 ||
    (sorted.length === 0 && directions.has('DESCENDING'))
  )
}

function filtersIn({ compositeFilter, fieldFilter, unaryFilter }: Filter): {
  field: Field
  op: string
}[] {
  if (compositeFilter) return compositeFilter.filters.flatMap(filtersIn)
  return [fieldFilter ?? unaryFilter!]
}

function reader({ fieldPath }: Field): Reader {
  if (fieldPath === idField) return ({ id }) => ({ stringValue: id })
  const path = parseFieldPath(fieldPath)
  return ({ fields }) => readField(fields, path)
}

function tested(field: Field, isWanted: (value: Value) => boolean): Test {
  const read = reader(field)
  return (document) => {
    const value = read(document)
    return value !== undefined && isWanted(value)
  }
}

/** Clients send document ids as full references. This returns just the id. */
function operandFor(field: Field, value: Value): Value {
  if (field.fieldPath !== idField) return value
  if ('arrayValue' in value) {
    return { arrayValue: { values: itemsOf(value).map((item) => operandFor(field, item)) } }
  }
  if (!('referenceValue' in value)) return value
  return { stringValue: value.referenceValue.slice(value.referenceValue.lastIndexOf('/') + 1) }
}
