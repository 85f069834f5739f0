import { afterEach, expect, test, vi } from 'vitest'
import { ageInYears } from './ageInYears'

afterEach(() => vi.unstubAllEnvs())

// 18 years of 365 days before 1 July 2026 was 5 July 2008.
test.each(['America/Los_Angeles', 'Asia/Tokyo', 'Europe/Berlin'])('an age in %s', (zone) => {
  vi.stubEnv('TZ', zone)
  for (const hour of [0, 12, 23]) {
    const now = new Date(2026, 6, 1, hour, 30)
    expect(ageInYears('2008-07-05', now)).toBe(18)
    expect(ageInYears('2008-07-06', now)).toBe(17)
  }
  expect(ageInYears('')).toBeNaN()
})
