import { places, type Place } from '../../town/places'

const names = [
  'Curriculums',
  'Education',
  'Home',
  'Library',
  'Mall',
  'Park',
  'Sports centre',
  'Other',
]

/** Categories of saved places, with the server's ids. */
export const placeCategories = names.map((category, index) => ({
  ID: index + 1,
  CreatedAt: '2024-03-01T08:00:00Z',
  UpdatedAt: '2024-03-01T08:00:00Z',
  DeletedAt: null,
  category,
  iconurl: '',
  isactive: true,
}))

/** A place that a user has saved for some watches. */
export interface SmartPlace {
  id: number
  owner: string
  at: Date
  categoryid: number
  locationlabel: string
  latitude: string
  longitude: string
  address: string
  isviewable: boolean
  /** IMEIs. */
  watches: string[]
}

const tagged = (id: number, categoryid: number, { name, ...where }: Place): SmartPlace => ({
  id,
  owner: 'anna.berg',
  at: new Date(),
  categoryid,
  locationlabel: name,
  latitude: String(where.latitude),
  longitude: String(where.longitude),
  address: `${name}, Larkmere`,
  isviewable: id !== 3,
  watches: ['860000000000011', '860000000000013'],
})

export const samplePlaces = () => [
  tagged(1, 3, places.home),
  tagged(2, 2, places.school),
  tagged(3, 6, places.park),
]
