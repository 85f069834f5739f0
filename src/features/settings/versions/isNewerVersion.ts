/**
 * Compares versions number by number; a missing number counts as 0. A version with other characters is
 * never newer.
 */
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
