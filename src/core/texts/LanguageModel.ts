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
 * A language as the server's list names it. It is written under other keys than it is read from, so
 * only its key and names survive the settings store.
 */
export const LanguageModel = record('LanguageModel', fields)
export type LanguageModel = RecordOf<typeof fields>

/** What the app speaks until the user chooses. */
export const english: LanguageModel = {
  id: 1,
  createdAt: '2022-10-24T02:57:08.21253Z',
  updatedAt: '2022-10-24T02:57:08.21253Z',
  key: 'en',
  language: 'English',
}
