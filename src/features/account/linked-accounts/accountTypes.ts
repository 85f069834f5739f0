/** The server's names for the account types. */
export const accountTypes = { google: 'G', facebook: 'F' } as const
