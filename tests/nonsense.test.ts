import { expect, onTestFinished, test } from 'vitest'
import { deviceDocument } from '../local-cloud/family/documents'
import { LocalCloud } from '../local-cloud/LocalCloud'
import { openChat, says } from './chatting'
import { Phone } from './Phone'

const root = ['prod', 'prod']
const anna = '+15550001'
const ben = '+15550002'

const noAddress = 'http://'
/** Later than any date can be. */
const noTime = 9e15

test('a picture, an avatar and a time that are nonsense cost only their own place', async () => {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  const { family, documents } = cloud
  const mia = family.children.find(({ username }) => username === 'mia.berg')!
  mia.avatar = noAddress
  documents.merge(deviceDocument(mia.watches[0]!.imei), { timestampunix: String(noTime) })
  documents.merge([...root, 'users', ben], { avatar: noAddress })
  const room = [`${anna}-${ben}`, `${ben}-${anna}`].find((id) =>
    documents.get([...root, 'messages', id]),
  )!
  documents.merge([...root, 'messages', room], { [ben]: noTime })
  const say = (message: object, age: number) => {
    const timestamp = Date.now() - age
    const path = [...root, 'messages', room, room, String(timestamp)]
    const content = Buffer.from(noAddress).toString('base64')
    const document = { from: ben, to: anna, timestamp, type: 0, content, ...message }
    documents.set(path, document)
    return document
  }
  const picture = say({ type: 1 }, 40)
  say({ type: 7 }, 30)
  say({ isReply: true, replyToMsgDoc: picture }, 20)
  const reactionEmoji = { [ben]: { emoji: noAddress, time: noTime } }
  say({ content: Buffer.from('All is well').toString('base64'), reactionEmoji }, 10)

  const phone = await Phone.open(cloud, { owner: family.adults[0] })
  const { log } = phone
  const look = async () => {
    const { page } = phone
    await page.getByRole('button', { name: 'Mia', exact: true }).click()
    await page.getByRole('region', { name: 'Mia' }).getByText('Accurate to 100 m').waitFor()
    await openChat(phone, /^Ben Berg/)
    await says(phone, 'All is well').waitFor()
    await page.getByRole('button', { name: 'Reactions: 1' }).click()
    await page.locator('ion-modal.show-modal').getByText('Ben Berg').waitFor()
    expect(await page.getByText('Something went wrong').count()).toBe(0)
  }
  await look()
  await phone.restart()
  await look()
  expect(log.filter((line) => line.includes('RangeError'))).toEqual([])
})
