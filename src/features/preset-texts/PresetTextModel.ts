import { anyText, flag, integer, text } from '@/core/records/fields'
import { asFarAsReadable, record, type RecordOf } from '@/core/records/record'

const fields = {
  /** The owner's token. When saving, it is sent once beside the list, so never with each text. */
  usertoken: text('usertoken').neverWritten(),
  /** The translation key, for texts that come with the app. */
  textkey: text('textkey'),
  textchat: anyText('textchat'),
  /** The position in the list, from 0. */
  textindex: integer('textindex'),
  isdefault: flag('isdefault').orElse(false),
}

/**
 * A short message that a child can send with one tap. Each change sends the whole list, so a text that was
 * left out of it because of one unreadable value would be deleted.
 */
export const PresetTextModel = asFarAsReadable(record('PresetTextModel', fields))
export type PresetTextModel = RecordOf<typeof fields>
