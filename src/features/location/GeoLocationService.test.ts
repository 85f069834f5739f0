import { expect, test } from 'vitest'
import { timezone } from '@/core/dates/DateTimeX'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { categoryOf } from './SmartLocationCategoryEnum'
import { GeoLocationService } from './GeoLocationService'

const service = new GeoLocationService()
const anna = 'adult-anna.berg'
const places = async () => (await service.getGeolocationTagging(anna)).dataList

test('places are saved, edited, hidden and deleted', async () => {
  const { cloud } = await signedInApp()
  expect((await places())[0]).toEqual({
    id: 1,
    createdAt: expect.any(Date),
    updatedAt: expect.any(Date),
    categoryid: 3,
    geocategory: expect.objectContaining({ id: 3, category: 'Home', isactive: true }),
    usertoken: anna,
    usertype: 'PARENT',
    locationlabel: 'Home',
    longitude: expect.stringMatching(/^103\./),
    latitude: expect.stringMatching(/^1\./),
    address: 'Home, Larkmere',
    isviewable: true,
    macaddress: [{ macaddress: '860000000000011' }, { macaddress: '860000000000013' }],
  })
  expect(cloud.journal.entries('rest')[0]).toMatchObject({ query: { usertoken: anna, tagid: '' } })

  const cinema = {
    address: 'Lantern Square',
    categoryid: 8,
    isviewable: true,
    locationlabel: 'Cinema',
    latitude: 1.3521,
    longitude: 103.8198,
    macaddress: ['860000000000011', '860000000000013'],
    usertoken: anna,
  }
  expect(await service.createGeolocationTagging(cinema)).toMatchObject({ success: true })
  const { id } = (await places()).at(-1)!
  await service.updateGeolocationTagging(id, { ...cinema, locationlabel: 'Films' })
  const films = (await places()).at(-1)!
  expect(films).toMatchObject({ id, locationlabel: 'Films', latitude: '1.3521' })
  await service.toggleViewable(films)
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({
    body: { id, isviewable: false, macaddress: cinema.macaddress },
  })
  expect((await places()).at(-1)).toMatchObject({ isviewable: false, macaddress: films.macaddress })
  await service.deleteGeolocationTagging(id)
  expect(await places()).toHaveLength(3)
  expect(await service.toggleViewable(films)).toMatchObject({ success: false })
})

test('reads the switch, the categories and the frequent places of a day', async () => {
  const { cloud } = await signedInApp()
  expect(await service.getSmartLocationStatus(anna)).toMatchObject({ data: true })
  await service.toggleSmartLocationStatus(anna)
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({ query: { usertoken: anna } })
  expect(await service.getSmartLocationStatus(anna)).toMatchObject({ data: false })

  const categories = (await service.getGeolocationCategory()).dataList
  expect(categories.map(({ id }) => categoryOf(id))).toEqual([
    'curriculums',
    'education',
    'home',
    'library',
    'mall',
    'park',
    'sportsCentre',
    'other',
  ])
  expect(categoryOf(12)).toBe('none')

  const yesterday = new Date()
  yesterday.setDate(yesterday.getDate() - 1)
  const day = yesterday.toLocaleDateString('sv')
  const { dataList } = await service.getKidsFrequentLocation(anna, day, timezone())
  const school = dataList.find(
    ({ countVisit, macAddress }) => countVisit === 2 && macAddress === '860000000000011',
  )
  expect(school).toEqual({
    name: 'Mia',
    address: expect.any(String),
    latestVisit: expect.any(Date),
    countVisit: 2,
    macAddress: '860000000000011',
    latitude: expect.any(String),
    longitude: expect.any(String),
    macaddressArr: ['860000000000011'],
  })
  expect(school?.latestVisit.toLocaleDateString('sv')).toBe(day)
})
