/** Formats seconds as "03:07". Hours are left out. */
export function minutesAndSeconds(length: number): string {
  const parts = [Math.floor(length / 60) % 60, Math.floor(length) % 60]
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
