import { accountBox } from '@/platform/boxes/HiveHelper'
import { ChildModelListItem } from './records/ChildModelListItem'

/** The user's children, always written as a whole list. */
export const childModelBox = accountBox('childModel', ChildModelListItem)
