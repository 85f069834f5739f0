/** Compares number by number, where a missing one counts as 0. What isn't made of numbers isn't newer. */
export function isNewerVersion(version: string, than: string): boolean {
  const [numbers, others] = [numbersOf(version), numbersOf(than)]
  for (let place = 0; place < Math.max(numbers.length, others.length); place++) {
    const difference = (numbers[place] ?? 0) - (others[place] ?? 0)
    if (difference !== 0) return difference > 0
  }
  return false
}

const numbersOf = (version: string) =>
  /^\d+(\.\d+)*$/.test(version) ? version.split('.').map(Number) : []
