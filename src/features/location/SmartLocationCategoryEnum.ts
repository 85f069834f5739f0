/** What a smart location can be, in the order of the server's ids. */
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
