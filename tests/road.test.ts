import { expect, onTestFinished, test } from 'vitest'
import { LocalCloud } from '../local-cloud/LocalCloud'
import { Phone } from './Phone'

async function startCloud(): Promise<LocalCloud> {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  return cloud
}

test('two parents see the same watch walk, also after one of them was cut off', async () => {
  const cloud = await startCloud()
  const [anna, ben] = cloud.family.adults
  const [hers, his] = await Promise.all([
    Phone.open(cloud, { owner: anna }),
    Phone.open(cloud, { owner: ben }),
  ])
  const { name, watches } = cloud.family.children.find((child) => child.watches.length > 0)!
  const { imei } = watches[0]!
  const place = ({ page }: Phone) =>
    page.getByRole('region', { name }).locator('strong').textContent()
  for (const phone of [hers, his]) {
    await phone.tap('On the map')
    await phone.tap(new RegExp(`^${name} `))
  }

  const before = await place(hers)
  expect(await place(his)).toBe(before)
  his.line.cut()
  cloud.watches.walk(imei, { every: 200, metres: 40 })
  await expect.poll(() => place(hers), { timeout: 20_000 }).not.toBe(before)
  expect(await place(his)).toBe(before)
  cloud.watches.rest(imei)

  his.line.restore()
  await expect.poll(() => place(his), { timeout: 30_000 }).toBe(watches[0]!.address)
})
