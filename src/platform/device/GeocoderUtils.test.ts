import type { Address } from '@capgo/nativegeocoder'
import { expect, test, vi } from 'vitest'
import { GeocoderUtils } from './GeocoderUtils'

const onPhone = vi.hoisted(() => ({
  isNativePlatform: vi.fn<() => boolean>(),
  reverseGeocode: vi.fn<() => Promise<{ addresses: Partial<Address>[] }>>(),
}))
vi.mock('@capacitor/core', () => ({ Capacitor: onPhone }))
vi.mock('@capgo/nativegeocoder', () => ({ NativeGeocoder: onPhone }))
vi.mock('../environment', () => ({ environment: () => 'http://places/{latitude}/{longitude}' }))

const address = () => GeocoderUtils.getAddressFromCoordinate(-34.44076, -58.70521)

test.each([
  [
    'a road',
    {
      category: 'highway',
      name: 'Autopista Pedro Eugenio Aramburu',
      address: {
        road: 'Autopista Pedro Eugenio Aramburu',
        village: 'El Triángulo',
        state_district: 'Partido de Malvinas Argentinas',
        state: 'Buenos Aires',
        postcode: '1.619',
        country: 'Argentina',
        country_code: 'ar',
      },
    },
    'Autopista Pedro Eugenio Aramburu, El Triángulo, Buenos Aires, 1.619, Argentina',
  ],
  [
    'a house',
    {
      category: 'place',
      name: null,
      address: {
        house_number: '71',
        road: 'Via Guglielmo Marconi',
        suburb: 'Saragozza-Porto',
        city: 'Bologna',
        county: 'BO',
        state: 'Emilia-Romagna',
        postcode: '40122',
        country: 'Italy',
        country_code: 'it',
      },
    },
    'Via Guglielmo Marconi 71, Saragozza-Porto, Bologna, Emilia-Romagna, 40122, Italy',
  ],
  ['a lake', { error: 'Unable to geocode' }, ''],
])('a browser reads the address of %s from Nominatim', async (_, reply, expected) => {
  onPhone.isNativePlatform.mockReturnValue(false)
  const ask = vi.fn<typeof fetch>(async () => Response.json(reply))
  vi.stubGlobal('fetch', ask)
  expect(await address()).toBe(expected)
  expect(ask).toHaveBeenCalledExactlyOnceWith(
    'http://places/-34.44076/-58.70521',
    expect.anything(),
  )
})

const unknown = { subLocality: '', postalCode: '', administrativeArea: '', countryName: 'Utopia' }

test.each([
  [
    'a house, whose name is its number',
    {
      thoroughfare: 'Harbour Street',
      subThoroughfare: '5',
      areasOfInterest: ['5'],
      locality: 'Springfield',
      countryCode: 'US',
    },
    '5 Harbour Street, Springfield, Utopia',
  ],
  [
    'a wood, which is called after the town',
    {
      thoroughfare: '',
      subThoroughfare: '',
      areasOfInterest: ['Springfield'],
      locality: 'Springfield',
    },
    'Springfield, Utopia',
  ],
])('a phone reads the address of %s', async (_, found, expected) => {
  onPhone.isNativePlatform.mockReturnValue(true)
  onPhone.reverseGeocode.mockResolvedValue({ addresses: [{ ...unknown, ...found }] })
  expect(await address()).toBe(expected)
})

test('the address is empty if the phone finds nothing or is slow, and slow lookups don’t pile up', async () => {
  onPhone.isNativePlatform.mockReturnValue(true)
  onPhone.reverseGeocode.mockRejectedValueOnce(new Error('Cannot get an address.'))
  expect(await address()).toBe('')

  const timeout = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.timeout(10))
  let respond!: (found: { addresses: Partial<Address>[] }) => void
  onPhone.reverseGeocode.mockClear()
  onPhone.reverseGeocode.mockReturnValueOnce(new Promise((resolve) => (respond = resolve)))
  expect(await Promise.all([address(), address(), address()])).toEqual(['', '', ''])
  timeout.mockRestore()
  respond({ addresses: [] })
  onPhone.reverseGeocode.mockResolvedValue({ addresses: [{ areasOfInterest: ['Lake'] }] })
  expect(await address()).toBe('Lake')
  expect(onPhone.reverseGeocode).toHaveBeenCalledTimes(2)
})

test('the address is empty if the code that looks it up takes too long to load', async () => {
  vi.resetModules()
  vi.doMock('./findPlaceInBrowser', () => new Promise(() => {}))
  onPhone.isNativePlatform.mockReturnValue(false)
  const timeout = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.timeout(10))
  expect(await address()).toBe('')
  timeout.mockRestore()
})
