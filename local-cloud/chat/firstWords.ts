import type { DocumentStore } from '../document-database/DocumentStore'
import { userNumber, type Account } from '../family/Family'
import { preChatPath } from '../paths'
import { nameOf } from '../rest/accounts'

/**
 * Writes the message that comes with a contact request. It opens a room of its own, where both can
 * write until the request is accepted.
 */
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
