import { refuse } from './Refusal'

/**
 * The values of a JSON body, a form or a query. Refuses the request if a value is missing or has the
 * wrong type.
 */
export class Fields {
  constructor(
    readonly values: Record<string, unknown>,
    /** Forms and queries carry numbers and flags as text. */
    private readonly isText: boolean,
  ) {}

  has(name: string): boolean {
    return this.values[name] !== undefined && this.values[name] !== null
  }

  text(name: string, fallback?: string): string {
    return this.read(name, fallback, (value) => (typeof value === 'string' ? value : undefined))
  }

  number(name: string, fallback?: number): number {
    return this.read(name, fallback, (value) => {
      const number = this.isText && value !== '' ? Number(value) : value
      return typeof number === 'number' && Number.isFinite(number) ? number : undefined
    })
  }

  flag(name: string, fallback?: boolean): boolean {
    return this.read(name, fallback, (value) => {
      const flag = this.isText ? { true: true, false: false }[String(value)] : value
      return typeof flag === 'boolean' ? flag : undefined
    })
  }

  /** Every value of a name that may come more than once. */
  texts(name: string): string[] {
    return this.has(name) ? [this.values[name]].flat().map(String) : []
  }

  private read<T>(name: string, fallback: T | undefined, as: (value: unknown) => T | undefined): T {
    if (!this.has(name)) {
      if (fallback === undefined) throw refuse(`"${name}" is missing`)
      return fallback
    }
    const value = as(this.values[name])
    if (value === undefined) throw refuse(`"${name}" has the wrong type`)
    return value
  }
}
