import { expect, test } from 'vitest'
import { openChat } from '../chats/chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('a parent changes the school of a child, and nothing else in the profile changes', async () => {
  const cloud = await startCloud()
  const owner = cloud.family.adults[0]!
  const phone = await Phone.open(cloud, { owner, timezoneId: 'America/Los_Angeles' })
  const { page } = phone
  await openChat(phone, /^Mia/)
  await page.getByRole('heading', { name: 'Mia' }).click()
  await phone.tap('Edit profile')
  await page.getByRole('heading', { name: 'Edit profile' }).waitFor()
  const rows = await page.locator('label:visible').allTextContents()
  expect(rows).toEqual(['Name', 'Gender', 'About', 'Date of birth', 'Weight', 'Height'])

  // The school began on the first of a month, which is still the month before in some time zones.
  await phone.tap(/School Lane Primary.*Sep 2022 - Present • 4B/)
  await phone.tap('Delete school')
  await page.locator('ion-modal').getByRole('button', { name: 'Delete', exact: true }).click()
  await page.getByRole('button', { name: 'School Lane' }).waitFor({ state: 'detached' })

  await phone.tap('Education')
  const write = (field: string, text: string) =>
    page.getByRole('textbox', { name: field, exact: true }).fill(text)
  await write('City', 'Riverton')
  await write('School name', 'Hilltop; the new one')
  await write('Class', '5A')
  await phone.tap('Done')
  await page.getByText('Please fill this in').waitFor()
  await page.goBack()
  await phone.tap('Cancel')
  await page.getByRole('textbox', { name: 'Start date' }).click()
  await page.locator('ion-modal').getByRole('button', { name: 'Done' }).click()
  await page.locator('ion-modal.show-modal').waitFor({ state: 'detached' })
  await phone.tap('Done')
  await phone.tap('Done')
  await page.getByRole('heading', { name: 'Edit profile' }).waitFor({ state: 'detached' })
  await page.getByText('Hilltop, the new one').waitFor()

  const requests = cloud.journal.requestsTo('/api/user/child/')
  expect(requests).toHaveLength(1)
  expect(requests[0]!.body).toMatchObject({
    token: 'child-mia.berg',
    gendershort: 'F',
    birthdate: '2016-05-03T00:00:00+00:00',
    interest: 'Football|Frogs',
    education: [
      '-1;United States;Riverton;School Lane Primary;2022-09-01;;P1;4B',
      expect.stringMatching(/^0;United States;Riverton;Hilltop, the new one;\d{4}-\d\d-\d\d;;;5A$/),
    ],
  })
})
