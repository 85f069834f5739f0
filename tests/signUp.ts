import type { LocalCloud } from '../local-cloud/LocalCloud'
import type { Phone } from './Phone'

/** Types the code that the local cloud sent last. */
export async function typeCode({ page }: Phone, cloud: LocalCloud): Promise<void> {
  const field = page.getByRole('textbox', { name: 'Verification code' })
  await page.getByText('Send a new code').waitFor()
  await field.fill(String(cloud.journal.entries('codes').at(-1)?.code))
}

/** Turns the wheels of a date to a year, a month and a day. */
async function chooseDate({ page }: Phone, ...parts: string[]): Promise<void> {
  for (const part of parts)
    await page.locator('ion-picker-column-option').getByText(part, { exact: true }).click()
  await page.getByRole('button', { name: 'Done' }).click()
}

/** Makes Ida's account on a phone that has just got the app, up to the page that greets her. */
export async function signUp(phone: Phone, cloud: LocalCloud): Promise<void> {
  const { page } = phone
  const write = (field: string, text: string) =>
    page.getByRole('textbox', { name: field, exact: true }).fill(text)

  await phone.goIn('Sign up')
  await phone.chooseCountry('Germany')
  await write('Mobile number', '0151 000 77')
  await page.getByRole('checkbox').click()
  await phone.tap('Continue')
  await phone.tap('Continue with SMS')
  await typeCode(phone, cloud)

  await write('Enter a Zorvan ID', 'ida_holm')
  await write('Password', 'ida-likes-snow')
  await write('Repeat password', 'ida-likes-snow')
  await write('Your name', 'Ida Holm')
  await write('Email address', 'ida@example.com')
  await page.getByRole('textbox', { name: 'Date of birth' }).click()
  await chooseDate(phone, '2000', 'February', '3')
  await page.getByLabel('This username is free').waitFor()
  await phone.tap('Sign up')
  await page.getByRole('heading', { name: /^Hi .?Ida Holm/ }).waitFor()
}
