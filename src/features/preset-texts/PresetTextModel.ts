import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** The owner's token. When saving, it is sent once beside the list, so never with each text. */
  usertoken: text('usertoken').neverWritten(),
  /** The translation key, for texts that come with the app. */
  textkey: text('textkey'),
  textchat: text('textchat'),
  /** The position in the list, from 0. */
  textindex: integer('textindex'),
  isdefault: flag('isdefault'),
}

/** A short message that a child can send with one tap. */
export const PresetTextModel = record('PresetTextModel', fields)
export type PresetTextModel = RecordOf<typeof fields>
