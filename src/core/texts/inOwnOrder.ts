/** A name or number within a text keeps its order, also among letters that run the other way. */
export const inOwnOrder = (name = ''): string => (name ? `\u2068${name}\u2069` : '')
