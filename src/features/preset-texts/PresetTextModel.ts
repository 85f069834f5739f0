import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  /** Whose text it is. It travels beside the list, never in it. */
  usertoken: text('usertoken').neverWritten(),
  /** The key of a text that came with the app. */
  textkey: text('textkey'),
  textchat: text('textchat'),
  /** Its place in the list, from 0. */
  textindex: integer('textindex'),
  isdefault: flag('isdefault'),
}

/** A short message that is ready to be sent in a chat. */
export const PresetTextModel = record('PresetTextModel', fields)
export type PresetTextModel = RecordOf<typeof fields>
