/**
 * Number of segments before the document's path in a full name: "projects/…/databases/…/documents/children/7".
 */
const depthOfRoot = 5

export const rootOf = (name: string) => name.split('/').slice(0, depthOfRoot).join('/')

export const pathOf = (name: string) => name.split('/').slice(depthOfRoot).join('/')
