/** A value in the protocol's format. Its only key names the type. */
export type Value =
  | { nullValue: null | 'NULL_VALUE' }
  | { booleanValue: boolean }
  | { integerValue: string | number }
  | { doubleValue: string | number }
  | { timestampValue: string }
  | { stringValue: string }
  | { bytesValue: string }
  | { referenceValue: string }
  | { geoPointValue: { latitude?: number; longitude?: number } }
  | { arrayValue: { values?: Value[] } }
  | { mapValue: { fields?: Fields } }

export type Fields = Record<string, Value>

/** A document in plain JavaScript: times are dates, bytes are byte arrays. */
export type Data = Record<string, unknown>

export function toFields(data: Data): Fields {
  const present = Object.entries(data).filter(([, value]) => value !== undefined)
  return Object.fromEntries(present.map(([name, value]) => [name, toValue(value)]))
}

export function toData(fields: Fields): Data {
  return Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, toPlain(value)]))
}

/** Shared to save memory, since thousands of messages contain them. */
const nothing: Value = { nullValue: null }
const yes: Value = { booleanValue: true }
const no: Value = { booleanValue: false }

function toValue(plain: unknown): Value {
  if (plain === null) return nothing
  if (typeof plain === 'boolean') return plain ? yes : no
  if (typeof plain === 'string') return { stringValue: plain }
  if (typeof plain === 'number') {
    if (Number.isSafeInteger(plain)) return { integerValue: String(plain) }
    return { doubleValue: Number.isFinite(plain) ? plain : String(plain) }
  }
  if (plain instanceof Date) return { timestampValue: plain.toISOString() }
  if (plain instanceof Uint8Array) {
    return { bytesValue: Buffer.from(plain).toString('base64') }
  }
  if (Array.isArray(plain)) return { arrayValue: { values: plain.map(toValue) } }
  if (typeof plain === 'object') return { mapValue: { fields: toFields({ ...plain }) } }
  throw new TypeError(`A document cannot hold a ${typeof plain}`)
}

function toPlain(value: Value): unknown {
  if ('nullValue' in value) return null
  if ('booleanValue' in value) return value.booleanValue
  if ('integerValue' in value) return Number(value.integerValue)
  if ('doubleValue' in value) return Number(value.doubleValue)
  if ('timestampValue' in value) return new Date(value.timestampValue)
  if ('stringValue' in value) return value.stringValue
  if ('bytesValue' in value) return new Uint8Array(Buffer.from(value.bytesValue, 'base64'))
  if ('referenceValue' in value) return value.referenceValue
  if ('geoPointValue' in value) return { latitude: 0, longitude: 0, ...value.geoPointValue }
  if ('arrayValue' in value) return (value.arrayValue.values ?? []).map(toPlain)
  return toData(value.mapValue.fields ?? {})
}
