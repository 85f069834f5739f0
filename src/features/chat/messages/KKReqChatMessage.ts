import { flag } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** It has been answered, and so is shown to nobody. */
  hideRequest: flag('hideRequest').required(),
}

/** A knock: somebody asks the other one for a picture of where they are. */
export const KKReqChatMessage = record('KKReqChatMessage', fields)
export type KKReqChatMessage = RecordOf<typeof fields>
