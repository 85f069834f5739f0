import type { Database } from '@sqlite.org/sqlite-wasm'
import { columnNames, columns } from './MessageRow'

const VERSION = 3

const createTable = `CREATE TABLE ChatMessageTable (${Object.entries(columns)
  .map(([name, type]) => `${name} ${type}`)
  .join(', ')}, PRIMARY KEY (docId, chatID))`

/** Creates or migrates the tables, all in one transaction. */
export function prepareFile(database: Database): void {
  database.transaction('IMMEDIATE', () => {
    const present = database.selectObjects(
      "SELECT name, pk FROM pragma_table_info('ChatMessageTable')",
    )
    const version = Number(database.selectValue('PRAGMA user_version'))
    // Files of the current version may still have only the message's id as their key.
    const hasWholeKey = present.filter(({ pk }) => pk !== 0).length === 2
    if (present.length === 0) database.exec(createTable)
    else if (version < VERSION || !hasWholeKey)
      rebuild(
        database,
        present.map(({ name }) => name),
      )

    database.exec(`
      CREATE INDEX IF NOT EXISTS ChatMessageByTime ON ChatMessageTable (chatID, timestamp, docId);
      CREATE INDEX IF NOT EXISTS UnsentMessage ON ChatMessageTable (chatID)
        WHERE isDelivered IS NOT 1;
      CREATE TABLE IF NOT EXISTS WithdrawnMessageTable
        (chatID TEXT, docId TEXT, PRIMARY KEY (chatID, docId)) WITHOUT ROWID;
      CREATE TEMP TABLE IF NOT EXISTS Incoming AS SELECT * FROM ChatMessageTable WHERE false`)
    // Write only if needed, since a full phone can only read.
    if (version !== VERSION) database.exec(`PRAGMA user_version = ${VERSION}`)
  })
}

/** The first version kept a post's id as a number and had no metadata. */
function rebuild(database: Database, present: unknown[]): void {
  const kept = columnNames.filter((name) => present.includes(name))
  const values = kept.map((name) => (name === 'postID' ? 'CAST(postID AS TEXT)' : name))
  database.exec(`
    ALTER TABLE ChatMessageTable RENAME TO ChatMessageTableOld;
    ${createTable};
    INSERT INTO ChatMessageTable (${kept.join()}) SELECT ${values.join()} FROM ChatMessageTableOld;
    DROP TABLE ChatMessageTableOld`)
}
