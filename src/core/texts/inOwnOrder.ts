/** Isolates a name or number, so that text in the other direction can't reorder it. */
export const inOwnOrder = (name = ''): string => (name ? `\u2068${name}\u2069` : '')
