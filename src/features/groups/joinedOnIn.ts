import type { Data } from '@/platform/documents/documentTypes'

/**
 * Since when a member of a group sees what is written, by the group's document. Whoever was there from
 * the beginning sees all of it: the clock of the phone that made the group may have been fast.
 */
export function joinedOnIn(group: Data, userNo: string): number {
  const joinedOn = Number(group[`${userNo}-joinedOn`] ?? 0)
  const isFirst = String(group.id).endsWith(`--${joinedOn}`)
  return isFirst || !Number.isInteger(joinedOn) ? 0 : joinedOn
}
