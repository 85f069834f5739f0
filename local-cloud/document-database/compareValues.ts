import type { Value } from './Value'

const ranks: Record<string, number> = {
  nullValue: 0,
  booleanValue: 1,
  integerValue: 2,
  doubleValue: 2,
  timestampValue: 3,
  stringValue: 4,
  bytesValue: 5,
  referenceValue: 6,
  geoPointValue: 7,
  arrayValue: 8,
  mapValue: 9,
}

const rankOf = (value: Value) => ranks[Object.keys(value)[0]!] ?? -1

export const isSameType = (a: Value, b: Value) => rankOf(a) === rankOf(b)

export const isEqual = (a: Value, b: Value) => compareValues(a, b) === 0

/** The database's order: by type first, then by value. */
export function compareValues(a: Value, b: Value): number {
  if (!isSameType(a, b)) return rankOf(a) - rankOf(b)
  if ('stringValue' in a && 'stringValue' in b) return compareTexts(a.stringValue, b.stringValue)
  if ('timestampValue' in a && 'timestampValue' in b) {
    return compareTimes(a.timestampValue, b.timestampValue)
  }
  if ('booleanValue' in a && 'booleanValue' in b) return +a.booleanValue - +b.booleanValue
  if ('bytesValue' in a && 'bytesValue' in b) {
    return Buffer.compare(Buffer.from(a.bytesValue, 'base64'), Buffer.from(b.bytesValue, 'base64'))
  }
  if ('referenceValue' in a && 'referenceValue' in b) {
    return compareLists(a.referenceValue.split('/'), b.referenceValue.split('/'), compareTexts)
  }
  if ('geoPointValue' in a && 'geoPointValue' in b) {
    const [from, to] = [a.geoPointValue, b.geoPointValue]
    return (
      compareNumbers(from.latitude ?? 0, to.latitude ?? 0) ||
      compareNumbers(from.longitude ?? 0, to.longitude ?? 0)
    )
  }
  if ('arrayValue' in a && 'arrayValue' in b) {
    return compareLists(a.arrayValue.values ?? [], b.arrayValue.values ?? [], compareValues)
  }
  if ('mapValue' in a && 'mapValue' in b) {
    const [from, to] = [a, b].map(({ mapValue }) =>
      Object.entries(mapValue.fields ?? {}).toSorted(([one], [other]) => compareTexts(one, other)),
    )
    return compareLists(
      from!,
      to!,
      ([one, value], [other, its]) => compareTexts(one, other) || compareValues(value, its),
    )
  }
  return compareNumbers(numberIn(a), numberIn(b))
}

/** By code point, like UTF-8, so that emoji come after all letters. */
export function compareTexts(a: string, b: string): number {
  if (a === b) return 0
  const shorter = Math.min(a.length, b.length)
  for (let at = 0; at < shorter; at++) {
    const [one, other] = [a.charCodeAt(at), b.charCodeAt(at)]
    if (one !== other) return +isSurrogate(one) - +isSurrogate(other) || one - other
  }
  return a.length - b.length
}

const isSurrogate = (code: number) => code >= 0xd800 && code <= 0xdfff

/** Fractions of a second have different numbers of digits. */
function compareTimes(a: string, b: string): number {
  const [from, to] = [a, b].map((time) => {
    const [seconds, fraction = ''] = time.replace('Z', '').split('.')
    return seconds + fraction.padEnd(9, '0')
  })
  return from! < to! ? -1 : +(from! > to!)
}

const numberIn = (value: Value) => {
  if ('integerValue' in value) return Number(value.integerValue)
  return 'doubleValue' in value ? Number(value.doubleValue) : 0
}

/** NaN comes before every number. */
function compareNumbers(a: number, b: number): number {
  if (Number.isNaN(a) || Number.isNaN(b)) return +Number.isNaN(b) - +Number.isNaN(a)
  return a < b ? -1 : +(a > b)
}

function compareLists<Item>(a: Item[], b: Item[], compare: (a: Item, b: Item) => number): number {
  const shorter = Math.min(a.length, b.length)
  for (let at = 0; at < shorter; at++) {
    const difference = compare(a[at]!, b[at]!)
    if (difference) return difference
  }
  return a.length - b.length
}
