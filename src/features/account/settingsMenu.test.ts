import { expect, test } from 'vitest'
import { isEmailAddress } from './isEmailAddress'
import { hasNoHelpDesk, settingsMenu } from './settingsMenu'

test.each([
  ['+82105550001', true, false, true],
  ['+84105550001', true, false, true],
  ['+88610555000', true, true, true],
  ['+81105550001', true, true, true],
  ['+15550001', true, true, false],
  ['', false, true, false],
])('the menu of %s (adult: %s)', (phoneNumber, isAdult, hasPlans, isWithoutHelp) => {
  const pages = settingsMenu(phoneNumber, isAdult).map(({ page }) => page)
  expect(pages.includes('/subscriptionPage')).toBe(hasPlans)
  expect(pages.includes('/smartLocationPage')).toBe(isAdult)
  expect(hasNoHelpDesk(phoneNumber)).toBe(isWithoutHelp)
})

test.each([
  ['anna.berg@example.com', true],
  ['"anna berg"@mail.example.com', true],
  ['anna@[127.0.0.1]', true],
  ['anna@example', false],
  ['anna..berg@example.com', false],
  ['anna berg@example.com', false],
  ['anna@example.com, ben@example.com', false],
  ['@example.com', false],
])('%s can be an e-mail address: %s', (text, isOne) => expect(isEmailAddress(text)).toBe(isOne))
