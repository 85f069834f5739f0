import { expect, test } from 'vitest'
import { addressOf } from './GeocoderUtils'
import { smsLink } from './LauncherUtils'

test.each([
  [{ name: 'Block 5', locality: 'Springfield', country: 'Utopia' }, 'Block 5, Springfield, Utopia'],
  [{ subLocality: 'Old Town', locality: 'Springfield' }, 'Old Town, Springfield'],
  [{ name: 'Springfield', locality: 'Springfield', country: 'Utopia' }, 'Springfield, Utopia'],
  [{}, ''],
])('an address is put together from %j', (place, address) => {
  expect(addressOf(place)).toBe(address)
})

test.each([
  ['hi there', 'sms:111,222?body=hi%20there'],
  ['hi%20there', 'sms:111,222?body=hi%20there'],
  ['50% off', 'sms:111,222?body=50%25%20off'],
])('the text message "%s" can be sent', (message, link) => {
  expect(smsLink(message, ['111', '222'])).toBe(link)
})
