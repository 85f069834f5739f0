import { expect, test } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { groupMessagesPath, groupPath, groups as allGroups } from '../../local-cloud/paths'
import { messages, openChat, says, write } from '../chats/chatting'
import { encoded } from '../phone/documents'
import { makeGroup } from './makeGroup'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

const [anna, ben, mia] = ['+15550001', '+15550002', 'mia.berg']

/** Creates a group with messages, as other phones would. */
function makeTrip(cloud: LocalCloud) {
  const id = makeGroup(cloud, 'Summer trip', [ben, anna, mia])
  const start = Number(id.split('--')[1])
  const add = (minute: number, sendby: string, message: Record<string, unknown>) => {
    const timestamp = start + minute * 60_000
    const document = { timestamp, sendby, isDeleted: false, list: [], type: 0, ...message }
    cloud.documents.set([...groupMessagesPath(id), `${timestamp}--${sendby}`], document)
    return { ...document, from: sendby, docId: `${timestamp}--${sendby}` }
  }
  add(0, ben, { type: 'createdgroup', content: '' })
  const question = add(1, ben, { content: encoded('Who has the tent?'), sname: 'Ben' })
  add(2, mia, {
    content: encoded('It is in my room'),
    sname: 'Mia',
    isReply: true,
    replyToMsgDoc: { ...question, chatMessageType: 1 },
    reactionEmoji: { [ben]: { emoji: '', time: start + 150_000 } },
  })
}

test('a group has messages, replies and reactions like a private chat', async () => {
  const cloud = await startCloud()
  makeTrip(cloud)
  const [hers, his] = await Phone.ofBothParents(cloud)
  await Promise.all([openChat(hers, /^Summer trip/), openChat(his, /^Summer trip/)])
  await says(hers, 'Ben Berg created this group').waitFor()
  await says(his, 'You created this group').waitFor()

  const answer = messages(hers).getByRole('group').filter({ hasText: 'It is in my room' })
  expect(await answer.textContent()).toMatch(/^Mia.*Ben.*Who has the tent\?.*It is in my room/)
  await answer.getByText('It is in my room').click({ button: 'right' })
  expect(
    await hers.page.getByRole('dialog').last().getByRole('button').allTextContents(),
  ).toContain('Copy')
  await hers.tap('Reactions 1')
  await messages(his).getByRole('button', { name: 'Reactions: 2' }).click()
  await his.page.getByRole('listitem').getByText('Anna Berg').waitFor()
  await his.page.keyboard.press('Escape')

  await write(hers, 'I will look')
  await says(his, 'I will look').waitFor()
  await says(hers, 'I will look').click()
  await messages(hers).getByText('Read', { exact: true }).waitFor()
  await says(hers, 'I will look').click({ button: 'right' })
  await hers.tap('Delete for everyone')
  await says(his, 'This message was deleted').waitFor()
})

test('the creator of a group manages its members and deletes it for everybody', async () => {
  const cloud = await startCloud()
  const [hers, his] = await Phone.ofBothParents(cloud)
  await hers.page.getByRole('tab', { name: 'Chat' }).click()
  await hers.tap('New chat')
  await hers.tap('New group')
  await hers.page.getByRole('checkbox', { name: /Ben Berg/ }).click()
  await hers.page.getByRole('checkbox', { name: /Carla Stern/ }).click()
  await hers.page.getByRole('textbox', { name: 'Group name' }).fill('Who picks up Leo?')
  await hers.tap('Create')
  await hers.page.getByRole('button', { name: /^Who picks up.*You added 2 people/ }).waitFor()
  await Promise.all([openChat(hers, /^Who picks up/), openChat(his, /^Who picks up/)])
  await says(hers, 'You created this group').waitFor()

  const { id } = cloud.documents
    .list(allGroups)
    .find(({ data }) => data.name === 'Who picks up Leo?')!
  const group = () => cloud.documents.get(groupPath(id))
  await expect.poll(() => group()?.[ben]).toBe(true)
  await hers.tap(/Tap here for group info/)
  await hers.tap('Manage Ben Berg')
  await hers.tap('Make admin')
  await hers.tap('Confirm')
  await expect.poll(() => group()?.adminlist).toEqual([anna, ben])

  await hers.tap('Manage Ben Berg')
  await hers.tap('Remove from group')
  await hers.tap(/^Remove$/)
  await his.page.getByText("You're no longer in this group").waitFor()
  await his.page.getByRole('tab', { name: 'Chat' }).waitFor()
  expect(group()).toMatchObject({ adminlist: [anna], memberslist: ['+4915550003', anna] })

  const hisKeys = Object.keys(group()!).filter((key) => key.startsWith(ben))
  await hers.tap('Delete group')
  await hers.tap(/^Delete$/)
  await hers.page.getByText('This group was deleted').waitFor()
  await hers.page.getByRole('tab', { name: 'Chat' }).waitFor()
  expect([group(), hisKeys]).toEqual([undefined, []])
})
