export function median(values: number[]): number {
  const sorted = values.toSorted((a, b) => a - b)
  const middle = sorted.length / 2
  return (sorted[Math.ceil(middle) - 1]! + sorted[Math.floor(middle)]!) / 2
}

/** Measures both alternately, so that other load on the machine affects them equally. */
export async function mediansInTurns(
  times: number,
  ours: () => Promise<number>,
  floor: () => Promise<number>,
): Promise<{ ours: number; floor: number }> {
  const results = { ours: [] as number[], floor: [] as number[] }
  for (let turn = 0; turn < times; turn++) {
    results.ours.push(await ours())
    results.floor.push(await floor())
  }
  return { ours: median(results.ours), floor: median(results.floor) }
}
