/** What the identity service sends back with the user: empty when it hasn't given its word. */
export function codeIn(address: string): string {
  const parameters = new URL(address).searchParams
  if (parameters.has('error')) return ''
  // Without its name it is the first thing that the address says.
  return parameters.get('code') ?? /=([^&=]*)/.exec(address)?.[1] ?? ''
}
