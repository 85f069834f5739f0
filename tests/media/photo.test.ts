import { expect, test } from 'vitest'
import { drawQuarters, readQuarters } from '../../src/platform/testing/quarters'
import { withNotes } from '../../src/platform/testing/withNotes'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { messages, openChat } from '../chats/chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

/** Opens a chat on two phones, and a photo in the editor on hers. */
async function choosePhoto() {
  const cloud = await startCloud()
  const [hers, his] = await Phone.ofBothParents(cloud)
  await Promise.all([openChat(hers, /^Ben Berg/), openChat(his, /^Anna Berg/)])
  await hers.tap('Camera')
  const choosing = hers.page.waitForEvent('filechooser')
  await hers.tap('Choose from gallery')
  const photo = withNotes(new Uint8Array(await hers.page.evaluate(drawQuarters)))
  expect(Buffer.from(photo).includes('Exif')).toBe(true)
  const file = { name: 'beach.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(photo) }
  await (await choosing).setFiles(file)
  return { cloud, hers, his }
}

/** The newest picture that has arrived on his phone. */
async function arrived(cloud: LocalCloud, his: Phone) {
  await messages(his).getByRole('img', { name: 'Photo' }).last().waitFor()
  const upload = cloud.journal.entries('files').findLast(({ action }) => action === 'upload')!
  const picture = cloud.files.get(String(upload.path))!
  const address = `data:image/jpeg;base64,${picture.toString('base64')}`
  return { picture, seen: await his.page.evaluate(readQuarters, address) }
}

test('a rotated and cropped photo arrives as it was shown, without its location', async () => {
  const { cloud, hers, his } = await choosePhoto()
  await hers.tap('Rotate Right')
  await hers.tap('Crop')
  await hers.page.getByRole('radio', { name: '1*1' }).click()
  await hers.tap('Use this picture')
  const { picture, seen } = await arrived(cloud, his)
  expect(picture.includes('Exif')).toBe(false)
  expect(seen).toBe('200 × 200: white blue green red')
})

test('a photo arrives complete even if a chat was open above its editor', async () => {
  const { cloud, hers, his } = await choosePhoto()
  await hers.page.getByRole('button', { name: 'Use this picture' }).waitFor()
  const { username, name } = cloud.family.children[0]!
  await hers.tapNotification({ peerid: username })
  await hers.page.getByRole('heading', { name }).waitFor()
  await hers.tap('Back')
  await hers.tap('Use this picture')
  expect((await arrived(cloud, his)).seen).toBe('200 × 400: blue red white green')
})
