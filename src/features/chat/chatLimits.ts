/** The limit that the chat pages' warnings name. */
export const maxFileSizeMb = 60
export const maxNoOfFiles = 10
