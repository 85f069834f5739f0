import { t } from '@/core/texts/translations'
import type { GroupModel } from './GroupModel'

/** "3 participants" */
export function memberCount({ memberslist: { length } }: Pick<GroupModel, 'memberslist'>): string {
  return `${length} ${t(length === 1 ? 'participant' : 'participants')}`
}
