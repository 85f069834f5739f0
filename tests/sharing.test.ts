import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import { messages } from './chatting'
import { Phone } from './Phone'
import { startCloud } from './startCloud'

const sample = (name: string) =>
  readFileSync(new URL(`../local-cloud/family/pictures/${name}`, import.meta.url))

/** Shares files from the page that stands for another app. */
async function share(
  phone: Phone,
  cloud: LocalCloud,
  files: [name: string, type: string, Buffer][],
) {
  const other = await phone.page.context().newPage()
  const button = other.getByRole('button', { name: 'Anna Berg' })
  await expect
    .poll(async () => {
      await other.goto(`${cloud.url}/sharing`)
      return button.count()
    })
    .toBe(1)
  const payload = files.map(([name, mimeType, buffer]) => ({ name, mimeType, buffer }))
  await other.getByLabel('Files').setInputFiles(payload)
  await button.click()
  await other.waitForLoadState()
  await other.close()
}

test('two films that are shared at once arrive as two, and what cannot be read is named', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const films = [sample('goal.mp4'), sample('hop.mp4')] as const
  await share(phone, cloud, [
    ['video.mp4', 'video/mp4', films[0]],
    ['broken.mp4', 'video/mp4', Buffer.from('no film')],
    ['video.mp4', 'video/mp4', films[1]],
  ])
  await phone.tap('Chat')
  await phone.tap('Continue')
  await phone.page.getByText('Please choose a user').waitFor()
  await phone.page.getByRole('checkbox', { name: 'Mia' }).click()
  await phone.page.getByRole('checkbox', { name: 'Ben Berg' }).click()
  await phone.tap('Continue')
  await phone.page.getByText("This can't be sent: broken.mp4").waitFor()
  await messages(phone).waitFor()

  const sent = (to = '+15550002') =>
    cloud.documents
      .list(['prod', 'prod', 'messages', roomWith(to), roomWith(to)])
      .filter(({ data }) => data.type === 2)
      .map(
        ({ data }) => Buffer.from(String(data.content), 'base64').toString().split('-BREAK-')[0]!,
      )
  const roomWith = (to: string) =>
    cloud.documents
      .list(['prod', 'prod', 'messages'])
      .map(({ id }) => id)
      .find((id) => id.includes('+15550001') && id.includes(to))!
  await expect.poll(() => sent().length).toBe(2)
  const served = await Promise.all(
    sent().map(async (address) => Buffer.from(await (await fetch(address)).arrayBuffer())),
  )
  expect(sent('mia.berg')).toEqual([])
  expect(served.map((film) => films.findIndex((one) => one.equals(film)))).toEqual([0, 1])
})
