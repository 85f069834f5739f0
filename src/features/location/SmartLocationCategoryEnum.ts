/** Categories of smart locations. The index is the server's id. */
const categories = [
  'none',
  'curriculums',
  'education',
  'home',
  'library',
  'mall',
  'park',
  'sportsCentre',
  'other',
] as const

export type SmartLocationCategoryEnum = (typeof categories)[number]

export function categoryOf(id: number): SmartLocationCategoryEnum {
  return categories[id] ?? 'none'
}
