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
  const [hers, his] = await Promise.all([Phone.open(cloud), Phone.open(cloud)])
  await Promise.all([hers.signIn(anna!), his.signIn(ben!)])
  const child = cloud.family.children.find(({ watches }) => watches.length > 0)!
  const marker = (phone: Phone) => phone.page.getByLabel(child.name)
  const places = () => Promise.all([hers, his].map((phone) => marker(phone).boundingBox()))
  await Promise.all([hers, his].map((phone) => marker(phone).waitFor()))

  const before = await places()
  his.line.cut()
  cloud.watches.walk(child.watches[0]!.imei)
  await expect.poll(async () => (await places())[0], { timeout: 20_000 }).not.toEqual(before[0])
  expect((await places())[1]).toEqual(before[1])
  cloud.watches.rest(child.watches[0]!.imei)

  his.line.restore()
  await expect
    .poll(async () => (await places())[1], { timeout: 30_000 })
    .toEqual((await places())[0])
})
