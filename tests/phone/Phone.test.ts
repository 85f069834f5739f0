import { expect, test } from 'vitest'
import { Phone } from './Phone'
import { startCloud } from './startCloud'

test('a tap hits the button with exactly this name', async () => {
  const phone = await Phone.open(await startCloud())
  await phone.page.setContent('<button>OK</button><button>Continue with Facebook</button>')
  await phone.tap('OK')
  expect(await phone.page.locator(':focus').textContent()).toBe('OK')
})
