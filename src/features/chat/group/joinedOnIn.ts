import type { Data } from '@/platform/documents/documentTypes'

/**
 * The time from which a member sees a group's messages. The first members see all of them (0), since
 * the clock of the phone that created the group may have been fast.
 */
export function joinedOnIn(group: Data, userNo: string): number {
  const joinedOn = Number(group[`${userNo}-joinedOn`] ?? 0)
  const isFirst = String(group.id).endsWith(`--${joinedOn}`)
  return isFirst || !Number.isInteger(joinedOn) ? 0 : joinedOn
}
