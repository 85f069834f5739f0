import type { Change } from '../document-database/DocumentStore'
import { toData } from '../document-database/Value'
import { userNumber, type Account } from '../family/Family'
import type { LocalCloud } from '../LocalCloud'
import { messagesPath, partnersPath, roomPath } from '../paths'
import { nameOf } from '../rest/accounts'
import { everyKind } from './everyKind'
import { smallTalk, type Line } from './smallTalk'

const MINUTE = 60_000

/** Long enough to show what a chat of years does to a phone. */
const history: Record<string, number> = {
  'anna.berg ben.berg': 45,
  'anna.berg greta.falk': 10_000,
  'anna.berg mia.berg': 12,
  'anna.berg carla.stern': 3,
}

/** What the server does for private chats: it makes the rooms and tells phones of new messages. */
export class ChatRooms {
  constructor(private readonly cloud: LocalCloud) {
    const { family, documents } = cloud
    for (const { username } of family.accounts) {
      for (const { owner, contact } of family.relations.tiesOf(username)) this.open(owner, contact)
    }
    family.relations.onRelate = (one, other) => this.open(one, other)
    documents.onCommit((changes) => changes.forEach((change) => this.announce(change)))
  }

  /** Two people have one room, whoever of them asked for it. */
  private open(one: string, other: string) {
    const { family, documents } = this.cloud
    const people = [family.named(one), family.named(other)] as [Account, Account]
    const numbers = people.map(userNumber) as [string, string]
    const id = numbers.join('-')
    if ([id, numbers.toReversed().join('-')].some((room) => documents.get(roomPath(room)))) return

    const now = Date.now()
    const [first, second] = numbers
    documents.set(roomPath(id), {
      participants: numbers,
      photourl: '',
      [first]: now,
      [second]: now,
    })
    documents.merge(partnersPath(first), { [second]: 4 })
    documents.merge(partnersPath(second), { [first]: 4 })

    const told = this.toldBy(one, other, numbers)
    if (!told) return
    const names = Object.fromEntries(people.map((person) => [userNumber(person), nameOf(person)]))
    documents.setWhenAsked(messagesPath(id), function* () {
      for (const line of told()) {
        yield { id: String(line.timestamp), data: messageOf(line, names[line.from]!) }
      }
    })
  }

  /** What two people have written to each other, if they have. */
  private toldBy(one: string, other: string, numbers: [string, string]) {
    if (one === 'anna.berg' && other === 'emma.berg') return () => everyKind(this.cloud, numbers)
    const lines = history[`${one} ${other}`]
    const end = Date.now() - MINUTE
    return lines && (() => smallTalk(numbers, { lines, end, pause: 37 * MINUTE }))
  }

  private announce({ path, before, after }: Change) {
    const [, , kind, room, messages] = path.split('/')
    if (before || !after || kind !== 'messages' || !room || messages !== room) return
    const { from, to, sname, content, type } = toData(after.fields)
    if (this.cloud.documents.get(roomPath(room))?.[`${String(to)}-muted`] === true) return
    const text = type === 0 ? Buffer.from(String(content), 'base64').toString() : 'New message'
    this.cloud.push.send(String(to), {
      data: { peerid: from, sendby: from },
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
