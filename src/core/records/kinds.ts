import { reportError } from '../reportError'

/** A value didn't match its record's declaration; `path` names the field. */
export class RecordError extends Error {
  constructor(
    readonly path: string,
    expected: string,
    found: unknown,
  ) {
    super(`${path}: expected ${expected}, found ${describe(found)}`)
    this.name = 'RecordError'
  }
}

/** Undefined for a value that can't be read. */
export function ifReadable<T>(read: () => T): T | undefined {
  try {
    return read()
  } catch (error) {
    if (error instanceof RecordError) return undefined
    throw error
  }
}

/** A type of value: how to read it from JSON, write it to JSON, and store it in a local box. */
export interface Kind<T> {
  fromJson: (value: unknown, path: string) => T
  toJson: (value: T) => unknown
  fromBox: (value: unknown, path: string) => T
  toBox: (value: T) => unknown
}

/** A kind with the same form in JSON, in memory and in a box. */
function plain<T>(expected: string, isRight: (value: unknown) => boolean): Kind<T> {
  const check = (value: unknown, path: string) => {
    if (!isRight(value)) throw new RecordError(path, expected, value)
    return value as T
  }
  return { fromJson: check, fromBox: check, toJson: (value) => value, toBox: (value) => value }
}

export const asText = plain<string>('a text', (value) => typeof value === 'string')
export const asNumber = plain<number>('a number', (value) => typeof value === 'number')
export const asInteger = plain<number>('a whole number', (value) => Number.isInteger(value))
export const asFlag = plain<boolean>('true or false', (value) => typeof value === 'boolean')
/** Any JSON value, as it came. */
export const asIs = plain<unknown>('any value', () => true)

/** Reads any value as text, since servers send the same field as a number or a text. */
export const asAnyText: Kind<string> = {
  ...asText,
  fromJson: (value) => (typeof value === 'string' ? value : JSON.stringify(value)),
}

/** Reads any number and drops its fraction. */
export const asCutNumber: Kind<number> = {
  ...asInteger,
  fromJson: (value, path) => Math.trunc(asNumber.fromJson(value, path)),
}

/** A moment: ISO text in JSON, a date in memory and in a box. */
export const asMoment: Kind<Date> = {
  fromJson(value, path) {
    const moment = new Date(asText.fromJson(value, path))
    if (Number.isNaN(moment.getTime())) throw new RecordError(path, 'a date and time', value)
    return moment
  },
  toJson: (value) => value.toISOString(),
  fromBox: plain<Date>('a date and time', (value) => value instanceof Date).fromBox,
  toBox: (value) => value,
}

/** From JSON, items that can't be read are left out. */
export function asList<T>(kind: Kind<T>): Kind<T[]> {
  const itemsOf = (value: unknown, path: string): unknown[] => {
    if (!Array.isArray(value)) throw new RecordError(path, 'a list', value)
    return value
  }
  return {
    fromJson: (value, path) =>
      readItems(itemsOf(value, path), (item, index) => kind.fromJson(item, `${path}[${index}]`)),
    fromBox: (value, path) =>
      itemsOf(value, path).map((item, index) => kind.fromBox(item, `${path}[${index}]`)),
    toJson: (value) => value.map(kind.toJson),
    toBox: (value) => value.map(kind.toBox),
  }
}

/**
 * Leaves out the items that can't be read, so that one of them doesn't hide the others. If none can be
 * read, the list is in another format, and the error is thrown.
 */
export function readItems<T>(
  items: readonly unknown[],
  read: (item: unknown, index: number) => T,
): T[] {
  const errors: RecordError[] = []
  const readable = items.flatMap((item, index) => {
    try {
      return [read(item, index)]
    } catch (error) {
      if (!(error instanceof RecordError)) throw error
      errors.push(error)
      return []
    }
  })
  if (errors[0] && readable.length === 0) throw errors[0]
  for (const error of errors) reportError('readItems', error)
  return readable
}

/** Names only the type, since the value may be a secret. */
function describe(value: unknown): string {
  if (value === null) return 'null'
  if (Array.isArray(value)) return 'a list'
  return typeof value === 'string' ? 'a text' : typeof value
}
