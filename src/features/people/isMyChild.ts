import { find } from '@/core/registry'
import type { ChildModelListItem } from './records/ChildModelListItem'

/**
 * Whether the signed-in adult is the child's administrator. Other adults can only see a shared
 * location.
 */
export function isMyChild({ childadmin }: ChildModelListItem): boolean {
  return childadmin?.userToken === find('Session').accessToken
}
