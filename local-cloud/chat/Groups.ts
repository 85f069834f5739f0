import type { Change } from '../document-database/DocumentStore'
import { toData } from '../document-database/Value'
import { userNumber, type Account } from '../family/Family'
import type { LocalCloud } from '../LocalCloud'
import { groupMessagesPath, groupPath } from '../paths'
import { nameOf } from '../rest/accounts'
import { sampleGroups, type SampleGroup } from './sampleGroups'
import { smallTalk } from './smallTalk'

const MINUTE = 60_000
const PAUSE = 37 * MINUTE

/** The server's part of groups: sends push messages for new messages. */
export class Groups {
  constructor(private readonly cloud: LocalCloud) {
    const { neighbours } = cloud.family
    for (const group of sampleGroups(neighbours.map(({ username }) => username))) this.make(group)
    cloud.documents.onCommit((changes) => changes.forEach((change) => this.announce(change)))
  }

  private make(group: SampleGroup) {
    const { documents, family } = this.cloud
    const people = new Map(
      [...family.accounts, ...family.neighbours].map((one) => [one.username, one]),
    )
    const creator = people.get(group.creator)!
    const members = [...group.members.map((name) => people.get(name)!), creator]
    const numbers = members.map(userNumber)
    const lines = group.smallTalk + group.lastWords.length
    const end = Date.now() - 10 * MINUTE
    const start = end - (lines + 1) * PAUSE
    const id = `${userNumber(creator)}--${start}`
    const iDfltrd = id.replaceAll('-', '').slice(1)

    documents.set(groupPath(id), {
      description: group.description,
      createdon: new Date(start),
      createdby: userNumber(creator),
      name: group.name,
      iDfltrd,
      istypingID: '',
      adminlist: [userNumber(creator)],
      id,
      photourl: null,
      memberslist: numbers,
      latesttimestamp: end,
      type: group.isForAdministrators
        ? 'Only Admin Messages Allowed'
        : 'Both User & Admin Messages Allowed',
      ...Object.fromEntries(
        numbers.flatMap((number, index) => [
          // Last visits: every fifth member hasn't read the messages yet.
          [number, index % 5 === 4 ? start : end + MINUTE],
          [`${number}-joinedOn`, start],
        ]),
      ),
    })
    const sendby = userNumber(creator)
    const notice = { content: '', sendby, isDeleted: false }
    const made = { ...notice, timestamp: start, type: 'createdgroup', list: numbers.slice(0, -1) }
    const added = { ...notice, timestamp: start + 1000, type: 'addeduser', list: numbers }
    for (const data of [made, added])
      documents.set([...groupMessagesPath(id), `${data.timestamp}--${sendby}`], data)

    documents.setWhenAsked(groupMessagesPath(id), function* () {
      let at = 0
      for (const { timestamp, text } of smallTalk(['', ''], { lines, end, pause: PAUSE })) {
        const last = group.lastWords[at - group.smallTalk]
        const sender = last ? people.get(last[0])! : speakerAt(at, members)
        const data = messageOf(sender, last?.[1] ?? text, { timestamp, name: group.name, iDfltrd })
        yield { id: `${timestamp}--${data.sendby}`, data }
        at++
      }
    })
  }

  private announce({ path, before, after }: Change) {
    const [, , kind, id, messages] = path.split('/')
    if (before || !after || kind !== 'groups' || messages !== 'groupChats') return
    const { sendby, sname, content, type } = toData(after.fields)
    const group = this.cloud.documents.get(groupPath(id!))
    // Events such as new members send no push message. Their type is a text.
    if (!group || typeof type !== 'number') return
    const text = type === 0 ? Buffer.from(String(content), 'base64').toString() : 'New message'
    const silent = [...listed(group.muted), sendby]
    const told = listed(group.memberslist).filter((member) => !silent.includes(member))
    for (const number of this.cloud.family.accounts.map(userNumber)) {
      if (!told.includes(number)) continue
      this.cloud.push.send(number, {
        data: { groupid: id, sendby },
        notification: { title: group.name, body: `${String(sname)}: ${text}` },
      })
    }
  }
}

const listed = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** Some members write two or three messages in a row. */
const speakerAt = (at: number, members: Account[]) =>
  members[(((at * 3) >> 3) * 11) % members.length]!

const messageOf = (
  sender: Account,
  text: string,
  { timestamp, name, iDfltrd }: { timestamp: number; name: string; iDfltrd: string },
) => ({
  avatar: sender.avatar,
  content: Buffer.from(text).toString('base64'),
  isDeleted: false,
  list: [],
  timestamp,
  sendby: userNumber(sender),
  type: 0,
  name,
  id: name,
  sname: nameOf(sender),
  iDfltrd,
  isReply: false,
  replyToMsgDoc: null,
  isForward: false,
})
