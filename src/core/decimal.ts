/** A number as people type it, with a point or a comma; NaN for everything else. */
export function decimal(typed: string): number {
  const text = typed.trim().replace(',', '.')
  return /^\d+(\.\d+)?$/.test(text) ? Number(text) : NaN
}
