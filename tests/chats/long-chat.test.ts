import { expect, test } from 'vitest'
import { messages, openChat } from './chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('a chat with 10,000 messages is received once, and only its newest ones after a restart', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]! })
  const { connection } = phone
  /** Waits until nothing more arrives. */
  const settle = async () => {
    let seen: number
    do {
      seen = connection.received
      await phone.page.waitForTimeout(3000)
    } while (connection.received > seen + 2000)
  }
  /** Opens the chat until `wait` resolves, and resolves to the kB that this takes. */
  const visit = async (wait: () => Promise<void>) => {
    await settle()
    const before = connection.received
    await openChat(phone, /^Grandma/)
    await messages(phone).getByRole('group').last().waitFor()
    await wait()
    await phone.restart()
    return (connection.received - before) / 1000
  }
  // The history continues where it was interrupted.
  const half = await visit(() =>
    expect.poll(() => connection.received).toBeGreaterThan(connection.received + 3_000_000),
  )
  const rest = await visit(settle)
  expect(half + rest).toBeGreaterThan(7000)
  expect(half + rest).toBeLessThan(11_000)
  expect(await visit(settle)).toBeLessThan(200)
})
