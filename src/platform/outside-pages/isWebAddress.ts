/** An address of another kind could run as a script of the app itself. */
export function isWebAddress(url: string): boolean {
  return /^https?:\/\//i.test(url)
}
