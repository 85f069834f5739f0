import { expect, test } from 'vitest'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { PreLaunchService } from './PreLaunchService'

test('the countries have their dial codes, and the JSON for the cache comes with them', async () => {
  await signedInApp()
  const { dataList, rawJson } = await new PreLaunchService().getCountryList()
  expect(dataList.find(({ countryShort }) => countryShort === 'DE')).toEqual({
    id: expect.any(Number),
    countryShort: 'DE',
    country: 'Germany',
    phoneCode: '+49',
  })
  expect(rawJson).toMatchObject({ code: '1000' })
})
