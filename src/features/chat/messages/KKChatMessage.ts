import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** The picture or video, encoded like the content of a message that shows one. */
  mycontent: text('mycontent').required(),
  /** When it was made, and later when it was opened or the pin last changed. */
  timestamp_sender: integer('timestamp_sender').required(),
  isRead: flag('isRead').required(),
  isResponded: flag('isResponded').required(),
  isPinned: flag('isPinned').orElse(false),
}

/** The answer to a knock: a picture or video that was taken for it. */
export const KKChatMessage = record('KKChatMessage', fields)
export type KKChatMessage = RecordOf<typeof fields>
