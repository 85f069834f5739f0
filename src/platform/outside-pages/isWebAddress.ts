/** Other addresses, such as "javascript:", could run code in the app. */
export function isWebAddress(url: string): boolean {
  return /^https?:\/\//i.test(url)
}
