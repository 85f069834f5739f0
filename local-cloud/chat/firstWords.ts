import type { DocumentStore } from '../document-database/DocumentStore'
import { userNumber, type Account } from '../family/Family'
import { preChatPath } from '../paths'
import { nameOf } from '../rest/accounts'

/** What comes with a request opens a room of its own, in which the two can talk before the answer. */
export function writeFirstWords(
  documents: DocumentStore,
  sender: Account,
  receiver: Account,
  text: string,
): void {
  const [from, to] = [userNumber(sender), userNumber(receiver)]
  const room = `${from}-${to}`
  const timestamp = Date.now()
  documents.set(preChatPath(room), { timestamp })
  documents.set([...preChatPath(room), room, String(timestamp)], {
    from,
    to,
    timestamp,
    content: Buffer.from(text).toString('base64'),
    type: 0,
    sd: false,
    rd: false,
    sname: nameOf(sender),
    isReply: false,
    replyToMsgDoc: null,
    isForward: false,
  })
}
