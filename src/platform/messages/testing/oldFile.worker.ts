import sqlite3InitModule from '@sqlite.org/sqlite-wasm'

interface OldFile {
  username: string
  messages: number
  /** The file is damaged from this byte on. */
  damagedFrom?: number
}

/** Creates a user's message file as the first version did, with this number of messages. */
onmessage = async ({ data }: MessageEvent<OldFile>) => {
  const { username, messages, damagedFrom } = data
  const sqlite = await sqlite3InitModule()
  const database = new sqlite.oo1.DB(':memory:')
  database.exec(`
    CREATE TABLE ChatMessageTable (docId TEXT PRIMARY KEY, avatar TEXT, content TEXT, from_ TEXT,
      iDfltrd TEXT, id TEXT, name TEXT, isForward INTEGER, isReply INTEGER, rd INTEGER,
      replyToMsgDoc TEXT, sd INTEGER, sname TEXT, timestamp INTEGER, to_ TEXT, type INTEGER,
      typeName TEXT, imagePost TEXT, postID INTEGER, reactionEmoji TEXT, chatMessageType INTEGER,
      isDeleted INTEGER, list TEXT, chatID TEXT, isDelivered INTEGER, userID TEXT);
    WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ${messages})
    INSERT INTO ChatMessageTable SELECT n, '', 'aGk=', 'a', '', '', '', 0, 0, 0, NULL, 0, 'Anna', n,
      'b', 0, 'text', NULL, 7, NULL, 0, 0, '[]', 'a-b', n % 2, 'a' FROM numbers;
    PRAGMA user_version = 1`)
  const bytes = sqlite.capi.sqlite3_js_db_export(database)
  if (damagedFrom !== undefined) bytes.fill(0xff, damagedFrom)
  const pool = await sqlite.installOpfsSAHPoolVfs({ name: 'messages' })
  await pool.reserveMinimumCapacity(pool.getFileCount() + 1)
  await pool.importDb(`/${encodeURIComponent(username)}.db`, bytes)
  postMessage('done')
}
