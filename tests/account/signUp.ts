import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import type { Phone } from '../phone/Phone'
import { sayIn } from '../phone/sayIn'

/** Types the newest code from the local cloud. */
export async function typeCode({ page }: Phone, cloud: LocalCloud): Promise<void> {
  await page.getByRole('timer').waitFor()
  const sent = () => cloud.journal.entries('codes').at(-1)?.code
  // The page appears before the cloud has sent the code.
  await expect.poll(sent).toBeDefined()
  await page.getByRole('textbox', { name: 'Verification code' }).fill(String(sent()))
}

/** Chooses a date with its wheels. Their order and words depend on the language. */
export async function chooseDate({ page }: Phone, year: number, month: number, day: number) {
  const date = new Date(Date.UTC(year, month - 1, day)).toISOString().slice(0, 10)
  // Wheels are recognised by their highest number.
  const wishes = [
    { lowest: 32, value: year },
    { lowest: 12, value: month },
    { lowest: 13, value: day },
  ]
  await page.waitForFunction(turnWheels, { date, wishes }, { polling: 300 })
  await takeChosen(page)
}

/**
 * Confirms the sheet and waits until it is closed, since the page below has a button with the same
 * name.
 */
export async function takeChosen(page: Page): Promise<void> {
  const sheet = page.locator('ion-modal.show-modal').last()
  await sheet.locator('h2 + button').click()
  await sheet.waitFor({ state: 'hidden' })
}

type Numbered = HTMLElement & { value: number }
interface WantedDate {
  date: string
  wishes: { lowest: number; value: number }[]
}

/**
 * Runs in the page: turns the first wheel with a wrong value. Returns true once the date is right. A
 * wheel may stop too early if the next one is turned while it still rolls.
 */
function turnWheels({ date, wishes }: WantedDate): boolean {
  const picker = document.querySelector('ion-datetime')
  if (String(picker?.value).startsWith(date)) return true
  const wheels = [...(picker?.shadowRoot?.querySelectorAll<Numbered>('ion-picker-column') ?? [])]
    .map((wheel) => {
      const options = [...wheel.querySelectorAll<Numbered>('ion-picker-column-option')]
      return { wheel, options, highest: Math.max(...options.map((option) => option.value)) }
    })
    .toSorted((one, other) => one.highest - other.highest)
  for (const { lowest, value } of wishes) {
    const meant = wheels.find(({ highest }) => highest >= lowest)
    if (meant?.wheel.value === value) continue
    const option = meant?.options.find((one) => one.value === value)
    option?.shadowRoot?.querySelector<HTMLElement>('[role=button]')?.click()
    return false
  }
  return false
}

/** Creates Ida's account on a new phone, up to the welcome page. */
export async function signUp(phone: Phone, cloud: LocalCloud): Promise<void> {
  const { page } = phone
  await phone.goIn('Sign up')
  await phone.chooseCountry('Germany')
  await write(phone, 'Mobile number', '0151 000 77')
  await page.getByRole('checkbox').click()
  await phone.tap('Continue')
  await phone.tap('Continue with SMS')
  await typeCode(phone, cloud)

  await write(phone, 'Choose a username', 'ida_holm')
  await write(phone, 'Password', 'ida-likes-snow')
  await write(phone, 'Repeat password', 'ida-likes-snow')
  await write(phone, 'Your name', 'Ida Holm')
  await write(phone, 'Email address', 'ida@example.com')
  await page.getByRole('textbox', { name: 'Date of birth' }).click()
  await chooseDate(phone, 2000, 2, 3)
  await page.getByLabel('This username is free').waitFor()
  await phone.tap('Sign up')
  await page.getByRole('heading', { name: /^Hi .?Ida Holm/ }).waitFor()
}

/** Enters a child's user name and password, up to the page for the email address or the profile. */
export async function nameChild(phone: Phone, say = sayIn('en')): Promise<void> {
  await write(phone, say('enter_child'), 'tom_holm')
  await write(phone, say('password'), 'tom-likes-mud')
  await write(phone, say('confirm_password'), 'tom-likes-mud')
  await phone.page.getByLabel(say('username_is_free')).waitFor()
  await phone.tap(say('Continue'))
}

/** Fills in a child's profile, up to the page with the congratulations. */
export async function describeChild(phone: Phone, say = sayIn('en')): Promise<void> {
  const { page } = phone
  await write(phone, say('name'), 'Tom')
  await phone.tap(say('gender_select'))
  await takeChosen(page)
  await phone.tap(say('birth_date'))
  await chooseDate(phone, 2000, 2, 3)
  await write(phone, say('weight_'), '31,5')
  await write(phone, say('height_select'), '140')
  await phone.tap(say('done'))
  await page.getByText('@tom_holm').waitFor()
  await page.getByText(say('congrats_child_account_is_successfully_created')).waitFor()
}

/** Fills in the topmost field with this name. */
export const write = ({ page }: Phone, field: string, text: string) =>
  page.getByRole('textbox', { name: field, exact: true }).last().fill(text)
