/** What the warnings of the chat pages name. */
export const maxFileSizeMb = 60
export const maxNoOfFiles = 10
