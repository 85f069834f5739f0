import { find } from '@/core/registry'
import type { ChildModelListItem } from './records/ChildModelListItem'

/** Whether the signed-in adult administers the child; others only share its location. */
export function isMyChild({ childadmin }: ChildModelListItem): boolean {
  return childadmin?.userToken === find('Session').accessToken
}
