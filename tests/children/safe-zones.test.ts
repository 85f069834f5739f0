import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

/** A response in Nominatim's format "jsonv2". */
const house = {
  category: 'place',
  type: 'house',
  addresstype: 'place',
  name: null,
  display_name: '71, Via Guglielmo Marconi, Saragozza-Porto, Bologna, 40122, Italy',
  address: {
    house_number: '71',
    road: 'Via Guglielmo Marconi',
    suburb: 'Saragozza-Porto',
    city: 'Bologna',
    postcode: '40122',
    country: 'Italy',
    country_code: 'it',
  },
}

const imei = '860000000000011'

test('any point of the map can become a safe zone, with or without an address', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const { page } = phone
  const labels = () =>
    cloud.family.settings.safezone.filter((zone) => zone.imei === imei).map(({ label }) => label)
  const before = labels()
  await page.getByRole('tab', { name: 'Settings' }).click()
  await phone.tap(/^Mia/)
  await phone.tap('Safe zones')
  await phone.tap('Skip')

  /** Without a reply, the geocoder never responds. */
  const addZone = async (reply: object | undefined, y: number) => {
    const answer = (route: Route) => reply && route.fulfill({ json: reply })
    await page.route('**/outside/place?*', answer)
    await phone.tap('Add')
    await phone.tap('Set time')
    await phone.tap('Mon')
    await phone.tap('Save')
    await page.getByRole('heading', { name: 'New safe zone' }).waitFor()
    await page
      .getByRole('region', { name: 'Map' })
      .last()
      .click({ position: { x: 195, y } })
    await phone.tap('Save')
    await page.getByRole('heading', { name: 'Safe zones' }).waitFor()
    await page.unroute('**/outside/place?*', answer)
  }
  await addZone(house, 200)
  await addZone({ error: 'Unable to geocode' }, 250)
  await addZone(undefined, 300)

  await phone.tap('Add')
  await phone.tap('Set time')
  await phone.tap('Mon')
  await phone.tap('Save')
  await page.getByRole('heading', { name: 'New safe zone' }).waitFor()
  await page.goBack()
  await phone.tap('Discard')
  await page.getByRole('heading', { name: 'Safe zones' }).waitFor()

  const coordinates = /^1\.3\d{4}, 103\.\d{5}$/
  const added = labels().slice(before.length)
  expect(added).toEqual([
    'Via Guglielmo Marconi 71, Saragozza-Porto, Bologna, 40122, Italy',
    expect.stringMatching(coordinates),
    expect.stringMatching(coordinates),
  ])
  for (const index of added.keys()) {
    await page.getByRole('button', { name: 'Delete' }).nth(before.length).click()
    await expect.poll(labels).toEqual([...before, ...added.slice(index + 1)])
  }
})
