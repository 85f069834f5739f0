/** Its creator included. */
export const MOST_MEMBERS = 500
