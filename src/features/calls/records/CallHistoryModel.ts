import { flag, integer, name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

/** An unreadable value counts as absent, so that it can't end a call. */
const fields = {
  callerName: name('CALLERNAME').leftOutWhenAbsent().ifReadable(),
  dp: text('DP').leftOutWhenAbsent().ifReadable(),
  isJoinedEver: flag('ISJOINEDEVER').leftOutWhenAbsent().ifReadable(),
  isMuted: flag('ISMUTED').leftOutWhenAbsent().ifReadable(),
  isVideoCall: flag('ISVIDEOCALL').leftOutWhenAbsent().ifReadable(),
  peer: text('PEER').leftOutWhenAbsent().ifReadable(),
  /** "calling", "ringing", "connecting", "nonetwork", "pickedup", "rejected", "ended", "missedcall". */
  status: text('STATUS').leftOutWhenAbsent().ifReadable(),
  target: text('TARGET').leftOutWhenAbsent().ifReadable(),
  time: integer('TIME').leftOutWhenAbsent().ifReadable(),
  type: text('TYPE').leftOutWhenAbsent().ifReadable(),
}

/** One side's record of a call. */
export const CallHistoryModel = record('CallHistoryModel', fields)
export type CallHistoryModel = RecordOf<typeof fields>

export type CallEnd = 'ended' | 'rejected'

export function isEnd(status?: string): status is CallEnd {
  return status === 'ended' || status === 'rejected'
}
