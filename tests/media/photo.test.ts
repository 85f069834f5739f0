import { expect, test } from 'vitest'
import { drawQuarters, readQuarters } from '../../src/platform/testing/quarters'
import { withNotes } from '../../src/platform/testing/withNotes'
import { messages, openChat } from '../chats/chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('a photo that is turned and cropped arrives as it was seen, and tells no place', async () => {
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

  await hers.tap('Rotate Right')
  await hers.tap('Crop')
  await hers.page.getByRole('radio', { name: '1*1' }).click()
  await hers.tap('Use this picture')
  await messages(his).getByRole('img', { name: 'Photo' }).last().waitFor()

  const upload = cloud.journal.entries('files').findLast(({ action }) => action === 'upload')!
  const arrived = cloud.files.get(String(upload.path))!
  expect(arrived.includes('Exif')).toBe(false)
  const address = `data:image/jpeg;base64,${arrived.toString('base64')}`
  expect(await his.page.evaluate(readQuarters, address)).toBe('200 × 200: white blue green red')
})
