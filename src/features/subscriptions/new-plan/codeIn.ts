/**
 * The code in the URL with which the identity service returns to the app. Empty if the user has
 * refused.
 */
export function codeIn(address: string): string {
  const parameters = new URL(address).searchParams
  if (parameters.has('error')) return ''
  // If no parameter is called "code", the first one counts.
  return parameters.get('code') ?? /=([^&=]*)/.exec(address)?.[1] ?? ''
}
