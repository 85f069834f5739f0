import { expect, test } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { messagesPath } from '../../local-cloud/paths'
import { messages, openChat, says } from './chatting'
import { roomOf } from '../phone/documents'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

const AUDIO = 6

/** Deletes Ben's newest message of this kind for everyone, as his phone would. */
function deleteNewest(cloud: LocalCloud, type: number): void {
  const path = messagesPath(roomOf(cloud, '+15550001', '+15550002'))
  const { id } = cloud.documents
    .list(path)
    .filter(({ data }) => data.type === type)
    .at(-1)!
  cloud.documents.merge([...path, id], { sd: true, rd: true })
}

test('a message that its sender deletes takes its open menu and its voice with it', async () => {
  const cloud = await startCloud()
  const [hers, his] = await Phone.ofBothParents(cloud)
  await Promise.all([openChat(hers, /^Ben Berg/), openChat(his, /^Anna Berg/)])
  await hers.page.evaluate(() => {
    globalThis.Audio = class extends Audio {
      constructor() {
        super()
        this.loop = true
        Object.assign(globalThis, { sound: this })
      }
    }
  })
  await his.page.getByRole('button', { name: 'Hold to record a voice message' }).hover()
  await his.page.mouse.down()
  await his.page.getByRole('timer').getByText('00:02').waitFor()
  await his.page.mouse.up()
  await messages(hers).getByRole('button', { name: 'Play' }).click()
  const isPlaying = () =>
    hers.page.evaluate(() => !(globalThis as unknown as { sound: HTMLMediaElement }).sound.paused)
  await expect.poll(isPlaying).toBe(true)
  deleteNewest(cloud, AUDIO)
  await expect.poll(isPlaying).toBe(false)

  await his.page.getByPlaceholder('Write a message').fill('Oops')
  await his.tap('Send')
  await says(hers, 'Oops').click({ button: 'right' })
  const menu = hers.page.getByRole('dialog').getByRole('button', { name: 'Reply' })
  await menu.waitFor()
  deleteNewest(cloud, 0)
  await menu.waitFor({ state: 'detached' })
})
