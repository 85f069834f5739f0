import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import type { Phone } from '../phone/Phone'

type Screen = Pick<Phone, 'page'>

export async function openChat({ page }: Screen, name: string | RegExp): Promise<void> {
  await page.getByRole('tab', { name: 'Chat' }).click()
  await page.getByRole('button', { name }).first().click()
  await page.getByPlaceholder('Write a message').waitFor()
}

export async function write({ page }: Screen, text: string): Promise<void> {
  await page.getByPlaceholder('Write a message').fill(text)
  await page.getByRole('button', { name: 'Send' }).last().click()
}

/** The list of the open chat. */
export const messages = ({ page }: Screen): Locator => page.getByRole('log')
export const says = (screen: Screen, text: string | RegExp): Locator =>
  messages(screen).getByText(text)

/** Writes a message and waits until the server has it. Only then is its menu complete. */
export async function send(screen: Screen, text: string): Promise<void> {
  await write(screen, text)
  const bubble = messages(screen).getByRole('group').filter({ hasText: text }).last()
  // The sign for waiting messages appears a moment later than the bubble, which is pale until then.
  await expect.poll(() => bubble.evaluate(({ style }) => style.opacity)).toBe('')
}

/** Retries a message that wasn't sent. */
export async function retry(phone: Phone, text: string): Promise<void> {
  await says(phone, text).click({ button: 'right' })
  await phone.tap('Retry')
}
