/** MB, for files in chats and their warnings. */
export const maxFileSizeMb = 60
export const maxNoOfFiles = 10
