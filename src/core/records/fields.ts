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
  /** Absent for what lives on this device only. */
  key?: string
  /** The key under which it is written, where that is another one; null when it is never written. */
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

  /** A value without which the whole record can't be read. */
  required(): Field<T, true> {
    return this.with<true>({ isRequired: true })
  }

  /** What stands there when the value is absent. */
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

  /** Without this an absent value is written as null. */
  leftOutWhenAbsent(): Field<T, Present> {
    return this.with({ isLeftOutWhenAbsent: true })
  }

  /** For secrets: the box keeps the field's place and nothing in it. */
  storedAsAbsent(): Field<T, Present> {
    return this.with({ isStoredAsAbsent: true })
  }

  /** A value in JSON without which the record still makes sense: what can't be read counts as absent. */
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

/** A field of any kind, another record among them. */
export function nested<T>(kind: Kind<T>, key: string, number?: number): Field<T> {
  return new Field<T>(kind, { key, number })
}

export function list<T>(kind: Kind<T>, key: string, number?: number): Field<T[]> {
  return new Field<T[]>(asList(kind), { key, number })
}

/** A value that the server neither sends nor gets. */
export function onDevice<T>(kind: Kind<T>, number?: number): Field<T> {
  return new Field<T>(kind, { number })
}
