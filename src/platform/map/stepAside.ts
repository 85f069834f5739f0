/** A circle on the screen, in px. */
export interface Disc {
  x: number
  y: number
  radius: number
  /** This disc stays, and only the others move. */
  isFixed?: boolean
}

const MOST_ROUNDS = 30
/** Discs at the same point move apart in these directions. */
const directions = [Math.PI, 0, -Math.PI / 2, Math.PI / 2]

/** How far each disc must move so that none overlap. Those with enough room stay. */
export function stepAside(discs: readonly Disc[]): { x: number; y: number }[] {
  const moved = discs.map(({ x, y }, index) => {
    const turn = Math.floor(index / directions.length)
    const angle = directions[index % directions.length]! + turn * 0.6
    return { x: x + Math.cos(angle) * (1 + turn), y: y + Math.sin(angle) * (1 + turn) }
  })
  const hasMoved = new Set<number>()
  for (let round = 0; round < MOST_ROUNDS; round++) {
    let isCrowded = false
    for (let a = 0; a < discs.length; a++)
      for (let b = a + 1; b < discs.length; b++) isCrowded = part(a, b) || isCrowded
    if (!isCrowded) break
  }
  return discs.map(({ x, y, isFixed }, index) =>
    isFixed || !hasMoved.has(index)
      ? { x: 0, y: 0 }
      : { x: moved[index]!.x - x, y: moved[index]!.y - y },
  )

  /** Moves two discs apart. Returns true if they were too close. */
  function part(a: number, b: number): boolean {
    const one = moved[a]!
    const other = moved[b]!
    const reach = discs[a]!.radius + discs[b]!.radius
    const x = other.x - one.x
    const y = other.y - one.y
    const square = x * x + y * y
    if (square >= (reach - 1) ** 2) return false
    const gap = reach / Math.sqrt(square) - 1
    const share = discs[a]!.isFixed ? 0 : discs[b]!.isFixed ? 1 : 0.5
    one.x -= x * gap * share
    one.y -= y * gap * share
    other.x += x * gap * (1 - share)
    other.y += y * gap * (1 - share)
    hasMoved.add(a).add(b)
    return true
  }
}
