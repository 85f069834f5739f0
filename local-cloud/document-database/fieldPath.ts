import type { Fields, Value } from './Value'

/**
 * Parses paths such as ``contacts.`+15550001`.name``. Unusual names are in backticks, where a dot is
 * part of the name.
 */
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

/** Returns the fields with one value set, or removed if `value` is undefined. */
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
