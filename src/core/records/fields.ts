import { asName } from './asName'
import {
  asAnyText,
  asCutNumber,
  asFlag,
  asInteger,
  asList,
  asMoment,
  asNumber,
  asText,
  type Kind,
} from './kinds'

interface Traits<T> {
  /** The JSON key; absent for a value that stays on this phone. */
  key?: string
  /** Where the key differs in requests; null when it is never sent. */
  writtenKey?: string | null
  /** Field number in a local box; absent for what isn't stored. */
  number?: number
  isRequired?: boolean
  isLeftOutWhenAbsent?: boolean
  isStoredAsAbsent?: boolean
  isAbsentWhenUnreadable?: boolean
  fallback?: () => T
}

/** One field of a record. `Present` is true when the field always has a value. */
export class Field<T, Present extends boolean = false> {
  declare readonly present: Present

  constructor(
    readonly kind: Kind<T>,
    readonly traits: Traits<T>,
  ) {}

  /** Without this value the whole record is invalid. */
  required(): Field<T, true> {
    return this.with<true>({ isRequired: true })
  }

  /** The default for a missing value. */
  orElse(fallback: T | (() => T)): Field<T, true> {
    const make = typeof fallback === 'function' ? (fallback as () => T) : () => fallback
    return this.with<true>({ fallback: make })
  }

  writtenAs(key: string): Field<T, Present> {
    return this.with({ writtenKey: key })
  }

  neverWritten(): Field<T, Present> {
    return this.with({ writtenKey: null })
  }

  /** Omits a missing value from the JSON, where it would be null. */
  leftOutWhenAbsent(): Field<T, Present> {
    return this.with({ isLeftOutWhenAbsent: true })
  }

  /** For secrets: the box stores null in the field's place. */
  storedAsAbsent(): Field<T, Present> {
    return this.with({ isStoredAsAbsent: true })
  }

  /** The record stays valid without this value, so an unreadable one counts as missing. */
  ifReadable(): Field<T, Present> {
    return this.with({ isAbsentWhenUnreadable: true })
  }

  private with<P extends boolean = Present>(traits: Traits<T>): Field<T, P> {
    return new Field<T, P>(this.kind, { ...this.traits, ...traits })
  }
}

const fieldOf =
  <T>(kind: Kind<T>) =>
  (key: string, number?: number) =>
    new Field<T>(kind, { key, number })

export const text = fieldOf(asText)
export const number = fieldOf(asNumber)
export const integer = fieldOf(asInteger)
export const flag = fieldOf(asFlag)
export const moment = fieldOf(asMoment)
export const anyText = fieldOf(asAnyText)
export const cutNumber = fieldOf(asCutNumber)
/** The name of somebody else, or of a group. */
export const name = fieldOf(asName)

/** A field of any kind, such as another record. */
export function nested<T>(kind: Kind<T>, key: string, number?: number): Field<T> {
  return new Field<T>(kind, { key, number })
}

export function list<T>(kind: Kind<T>, key: string, number?: number): Field<T[]> {
  return new Field<T[]>(asList(kind), { key, number })
}

/** A value that is neither sent nor received. */
export function onDevice<T>(kind: Kind<T>, number?: number): Field<T> {
  return new Field<T>(kind, { number })
}
