import { expect, test } from 'vitest'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('a quick reply stays on screen until it is saved, and exists once if it is corrected meanwhile', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const { page } = phone
  await page.getByRole('tab', { name: 'Settings' }).click()
  await phone.tap(/^Mia/)
  await phone.tap('Child account settings')
  await phone.tap('Quick replies')
  await phone.tap('Add')
  const input = page.getByRole('textbox', { name: 'New quick reply' })
  await input.fill('See you at the gat')

  // The text arrives, but neither the response nor the list after it.
  const path = '/api/etc/presetchat'
  let restore = () => {}
  cloud.faults.add({
    on: 'rest',
    path,
    method: 'POST',
    do: 'forget',
    times: 1,
    afterwards: () => (restore = cloud.faults.add({ on: 'rest', path, do: 'cut' })),
  })
  await phone.tap('Create')
  await page.getByText(/reach the server/).waitFor()
  restore()
  await input.fill('See you at the gate')
  await phone.tap('Create')
  await expect.poll(() => input.count()).toBe(0)
  const texts = cloud.family.presetTexts.get('mia.berg')!.map(({ textchat }) => textchat)
  expect(texts.filter((text) => text.startsWith('See you'))).toEqual(['See you at the gate'])
})
