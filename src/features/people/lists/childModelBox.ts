import { accountBox } from '@/platform/boxes/HiveHelper'
import { ChildModelListItem } from '../records/ChildModelListItem'

/** The user's children. Always written as a whole list. */
export const childModelBox = accountBox('childModel', ChildModelListItem)
