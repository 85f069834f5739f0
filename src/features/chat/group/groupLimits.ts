/** Members that a group can have, including its creator. */
export const MOST_MEMBERS = 500
