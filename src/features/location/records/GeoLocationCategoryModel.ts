import { flag, integer, moment, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('ID').required(),
  createdAt: moment('CreatedAt'),
  updatedAt: moment('UpdatedAt'),
  deletedAt: moment('DeletedAt'),
  category: text('category'),
  iconurl: text('iconurl'),
  isactive: flag('isactive'),
}

/** A category with the server's name. `categoryOf` returns the app's category for its id. */
export const GeoLocationCategoryModel = record('GeoLocationCategoryModel', fields)
export type GeoLocationCategoryModel = RecordOf<typeof fields>

/** The category inside a saved place. */
export const GeoCategory = record('GeoCategory', { ...fields, id: integer('ID') })
