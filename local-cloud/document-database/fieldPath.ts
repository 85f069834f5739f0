import type { Fields, Value } from './Value'

/** Reads ``contacts.`+15550001`.name``: odd names stand in backticks, and a dot there separates nothing. */
export function parseFieldPath(text: string): string[] {
  return Array.from(text.matchAll(/`((?:[^`\\]|\\.)*)`|[^.`]+/gs), ([plain, quoted]) =>
    quoted === undefined ? plain : quoted.replace(/\\(.)/gs, '$1'),
  )
}

export function readField(fields: Fields, path: string[]): Value | undefined {
  const [name, ...deeper] = path
  const value = name !== undefined && Object.hasOwn(fields, name) ? fields[name] : undefined
  if (!deeper.length || !value) return value
  return 'mapValue' in value ? readField(value.mapValue.fields ?? {}, deeper) : undefined
}

/** The fields with one value put in its place, or taken out of it when there is none. */
export function withField(fields: Fields, path: string[], value: Value | undefined): Fields {
  const [name = '', ...deeper] = path
  if (deeper.length) {
    const holder = readField(fields, [name])
    const inside = holder && 'mapValue' in holder ? holder.mapValue.fields : undefined
    if (!inside && !value) return fields
    return { ...fields, [name]: { mapValue: { fields: withField(inside ?? {}, deeper, value) } } }
  }
  if (value) return { ...fields, [name]: value }
  const { [name]: _, ...others } = fields
  return others
}
