/** What the server calls the makers whose accounts can be linked. */
export const accountTypes = { google: 'G', facebook: 'F' } as const
