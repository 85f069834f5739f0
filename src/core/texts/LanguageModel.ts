import { integer, text } from '../records/fields'
import { record, type RecordOf } from '../records/record'

const fields = {
  id: integer('ID').writtenAs('id'),
  createdAt: text('CreatedAt').writtenAs('createdAt'),
  updatedAt: text('UpdatedAt').writtenAs('updatedAt'),
  deletedAt: text('DeletedAt').writtenAs('deletedAt'),
  key: text('key'),
  language: text('language'),
  native: text('native'),
}

/**
 * A language in the server's list. Its JSON keys for reading and writing differ, so only its key and
 * names survive being stored in the settings.
 */
export const LanguageModel = record('LanguageModel', fields)
export type LanguageModel = RecordOf<typeof fields>

/** The default until the user chooses a language. */
export const english: LanguageModel = {
  id: 1,
  createdAt: '2022-10-24T02:57:08.21253Z',
  updatedAt: '2022-10-24T02:57:08.21253Z',
  key: 'en',
  language: 'English',
}
