import type { Change } from '../document-database/DocumentStore'
import { toData } from '../document-database/Value'
import { userNumber, type Account } from '../family/Family'
import type { LocalCloud } from '../LocalCloud'
import { messagesPath, partnersPath, roomPath } from '../paths'
import { nameOf } from '../rest/accounts'
import { everyKind } from './everyKind'
import { writeFirstWords } from './firstWords'
import { smallTalk, type Line } from './smallTalk'

const MINUTE = 60_000

/** Number of messages in the sample chats. One has as many as years of use bring. */
const history: Record<string, number> = {
  'anna.berg ben.berg': 45,
  'anna.berg greta.falk': 10_000,
  'anna.berg mia.berg': 12,
  'anna.berg carla.stern': 3,
}

/** The server's part of private chats: creates the rooms and sends push messages for new messages. */
export class ChatRooms {
  constructor(private readonly cloud: LocalCloud) {
    const { family, documents } = cloud
    for (const { username } of family.accounts) {
      for (const { owner, contact } of family.relations.tiesOf(username)) this.open(owner, contact)
    }
    family.relations.onRelate = (one, other) => this.open(one, other)
    const words = (from: string, to: string, text: string) =>
      writeFirstWords(documents, family.named(from), family.named(to), text)
    words(
      'emil.roth',
      'anna.berg',
      'Hi Anna, I am the father of the goalkeeper. Shall we share rides?',
    )
    words('anna.berg', 'hana.sato', 'Hello Hana, your cello sounds lovely through the wall!')
    documents.onCommit((changes) => changes.forEach((change) => this.announce(change)))
  }

  /** Deletes the room of two people with all its messages. */
  remove(one: string, other: string): void {
    const { documents } = this.cloud
    const id = this.roomOf(one, other)
    if (!id) return
    for (const message of documents.list(messagesPath(id)))
      documents.delete([...messagesPath(id), message.id])
    documents.delete(roomPath(id))
  }

  private roomOf(one: string, other: string): string | undefined {
    const { family, documents } = this.cloud
    const numbers = [one, other].map((name) => userNumber(family.named(name)))
    const ids = [numbers.join('-'), numbers.toReversed().join('-')]
    return ids.find((room) => documents.get(roomPath(room)))
  }

  /** Two people share one room, no matter who added whom. */
  private open(one: string, other: string) {
    const { family, documents } = this.cloud
    const people = [family.named(one), family.named(other)] as [Account, Account]
    const numbers = people.map(userNumber) as [string, string]
    const [first, second] = numbers
    documents.merge(partnersPath(first), { [second]: 4 })
    documents.merge(partnersPath(second), { [first]: 4 })
    if (this.roomOf(one, other)) return

    const now = Date.now()
    const id = numbers.join('-')
    documents.set(roomPath(id), {
      participants: numbers,
      photourl: '',
      [first]: now,
      [second]: now,
    })

    const samples = this.sampleMessages(one, other, numbers)
    if (!samples) return
    const names = Object.fromEntries(people.map((person) => [userNumber(person), nameOf(person)]))
    documents.setWhenAsked(messagesPath(id), function* () {
      for (const line of samples()) {
        yield { id: String(line.timestamp), data: messageOf(line, names[line.from]!) }
      }
    })
  }

  /** The sample messages of two people, if they have any. */
  private sampleMessages(one: string, other: string, numbers: [string, string]) {
    if (one === 'anna.berg' && other === 'emma.berg') return () => everyKind(this.cloud, numbers)
    const lines = history[`${one} ${other}`]
    const end = Date.now() - MINUTE
    return lines && (() => smallTalk(numbers, { lines, end, pause: 37 * MINUTE }))
  }

  private announce({ path, before, after }: Change) {
    const [, , kind, room, messages] = path.split('/')
    const isFirstWord = kind === 'prechat'
    if (before || !after || !(isFirstWord || kind === 'messages')) return
    if (!room || messages !== room) return
    const { from, to, sname, content, type } = toData(after.fields)
    if (this.cloud.documents.get(roomPath(room))?.[`${String(to)}-muted`] === true) return
    const text = type === 0 ? Buffer.from(String(content), 'base64').toString() : 'New message'
    this.cloud.push.send(String(to), {
      data: {
        peerid: from,
        sendby: from,
        ...(isFirstWord && { notification_type: 'PRE_CHAT_MESSAGE' }),
      },
      notification: { title: sname, body: text },
    })
  }
}

function messageOf({ text, ...line }: Line, sname: string) {
  return {
    content: Buffer.from(text).toString('base64'),
    type: 0,
    sd: false,
    rd: false,
    sname,
    isReply: false,
    replyToMsgDoc: null,
    isForward: false,
    imagePost: null,
    postID: null,
    ...line,
  }
}
