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

/** A category as the server names it; `categoryOf` tells which one of the app's it is. */
export const GeoLocationCategoryModel = record('GeoLocationCategoryModel', fields)
export type GeoLocationCategoryModel = RecordOf<typeof fields>

/** The category that comes with a tagged place. */
export const GeoCategory = record('GeoCategory', { ...fields, id: integer('ID') })
