import { expect, test } from 'vitest'
import { isNewerVersion } from './isNewerVersion'

test.each([
  ['1.5.0', '1.4.2', true],
  ['1.10', '1.9', true],
  ['1.4.2.1', '1.4.2', true],
  ['1.4.2.0', '1.4.2', false],
  ['1.4', '1.4.0', false],
  ['1.9.5', '2.0', false],
  ['1.5.0-beta', '1.4.2', false],
  ['', '1.4.2', false],
])('%s after %s: %s', (version, than, isNewer) => {
  expect(isNewerVersion(version, than)).toBe(isNewer)
})
