import { expect, onTestFinished, test } from 'vitest'
import { sampleSettings } from '../family/samples/settings'
import { LocalCloud } from '../LocalCloud'
import { holdsAt } from './tellOfZonesLeft'

test('both parents are told once when a child leaves a safe zone, with its location', async () => {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  const watch = cloud.family.watch('860000000000011')!
  const home = cloud.family.settings.safezone.find(({ label }) => label === 'Home')!
  Object.assign(watch, { latitude: home.latitude, longitude: home.longitude })
  cloud.watches.answerAfter = 0
  cloud.watches.walk(watch.imei, { every: 1, metres: 100 })
  const told = () => cloud.journal.entries('push').filter(({ what }) => what === 'send')
  await expect.poll(() => told().length).toBeGreaterThanOrEqual(2)
  cloud.watches.rest(watch.imei)
  expect(told().slice(0, 2)).toMatchObject(
    ['anna.berg', 'ben.berg'].map((to) => ({
      to,
      message: {
        notification: { title: 'Mia', body: 'Mia has left Home' },
        data: { latitude: expect.any(String), longitude: expect.any(String) },
      },
    })),
  )
})

test.each([
  ['on a school day, in its time', new Date(2026, 2, 11, 8), true],
  ['after school', new Date(2026, 2, 11, 15), false],
  ['on a Sunday', new Date(2026, 2, 8, 8), false],
])('a zone %s', (_, now, holds) => {
  const school = sampleSettings().safezone.find(({ label }) => label === 'School')!
  expect(holdsAt(school, now)).toBe(holds)
  const night = { ...school, fromhour: 22, tohour: 6, dayint: '0,1,2,3,4,5,6' }
  expect(holdsAt(night, new Date(2026, 2, 8, 23))).toBe(true)
  expect(holdsAt(night, new Date(2026, 2, 8, 12))).toBe(false)
})
