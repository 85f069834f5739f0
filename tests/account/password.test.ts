import { expect, test } from 'vitest'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('a new password with a space at its end works, and the old one no longer does', async () => {
  const cloud = await startCloud()
  const [anna] = cloud.family.adults
  const phone = await Phone.open(cloud, { owner: anna })
  const { page } = phone
  const old = anna!.password
  const field = (name: string) => page.getByRole('textbox', { name, exact: true })
  await page.getByRole('tab', { name: 'Settings' }).click()
  await phone.tap('My account')
  await phone.tap('Change password')
  await field('Current password').fill('anna-likes-fog')
  await field('New password').fill('Frogs 2 and 3! ')
  await page.getByText('Strong', { exact: true }).waitFor()
  await field('Repeat new password').fill('Frogs 2 and 3! ')
  await phone.tap('Done')
  await page.getByText('The old password is wrong').waitFor()
  await phone.tap('OK')
  expect(await field('New password').inputValue()).toBe('Frogs 2 and 3! ')

  await field('Current password').fill(old)
  await phone.tap('Done')
  await page.getByRole('button', { name: 'Log in' }).waitFor()
  expect(anna!.password).toBe('Frogs 2 and 3! ')
  await phone.sendSignIn(anna!.country, '5550001', old)
  await page.getByText('Wrong number or password').waitFor()
  await phone.tap('OK')
  await page.getByPlaceholder('Password').fill(anna!.password)
  await phone.tap('Log in')
  await page.getByRole('tab', { name: 'Home' }).waitFor()
})
