import { flag } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** The knock has been answered, so it is hidden. */
  hideRequest: flag('hideRequest').required(),
}

/** A knock: asks the other person for a picture of where they are. */
export const KKReqChatMessage = record('KKReqChatMessage', fields)
export type KKReqChatMessage = RecordOf<typeof fields>
