import 'fake-indexeddb/auto'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { number, text } from '@/core/records/fields'
import { record } from '@/core/records/record'
import { ResponseEntity } from '../http/ResponseEntity'
import { accountBox, apiResultCache, HiveHelper, phoneBox } from './HiveHelper'

const Place = record(
  'Place',
  { name: text('name', 0), note: text('note'), size: number('size', 3) },
  910,
)
const places = accountBox('places', Place)
const language = phoneBox<string>('translation')

/** A new helper reads everything from the disk, as the app does after a restart. */
const afterRestart = () => new HiveHelper()

beforeEach(() => accountScope.close())

describe('local boxes', () => {
  test('a record comes back after a restart with the fields that it stores and no others', async () => {
    const box = await HiveHelper.instance.getBox(places)
    await box.put('home', { name: 'Home', note: 'not stored', size: 2.5 })
    const again = await afterRestart().getBox(places)
    expect(again.get('home')).toEqual({ name: 'Home', size: 2.5 })
  })

  test('a list is replaced whole and keeps its order', async () => {
    const helper = afterRestart()
    const box = await helper.getBox(places)
    await helper.updateBoxItemList(box, [{ name: 'a' }, { name: 'b' }, { name: 'c' }])
    const replacing = helper.updateBoxItemList(box, [{ name: 'd' }])
    expect(helper.getListItems(box)).toEqual([{ name: 'd' }])
    await replacing
    expect((await afterRestart().getBox(places)).values).toEqual([{ name: 'd' }])
  })

  test('closing an account leaves its boxes empty, to late writers too, and keeps the others', async () => {
    const box = await HiveHelper.instance.getBox(places)
    await box.put('home', { name: 'Home' })
    await (await HiveHelper.instance.getBox(language)).put('en', 'English')
    await accountScope.close()
    await box.put('late', { name: 'From a reply of the last account' })
    expect((await HiveHelper.instance.getBox(places)).isEmpty).toBe(true)
    expect((await afterRestart().getBox(places)).isEmpty).toBe(true)
    expect((await afterRestart().getBox(language)).get('en')).toBe('English')
  })
})

describe('a cached call', () => {
  const reply = (name: string) => ({ code: '1000', data: { name } })
  const call = async (answer: Promise<ResponseEntity<{ name?: string }>>) => {
    const onResult = vi.fn<(name: string | undefined, fromCache: boolean) => void>()
    const onError = vi.fn<(text: string) => void>()
    await HiveHelper.instance.cacheApiCall(
      answer,
      'latest',
      Place.fromJson,
      onError,
      (entity, fromCache) => onResult(entity.data?.name, fromCache),
    )
    return { results: onResult.mock.calls, errors: onError.mock.calls.flat() }
  }
  const success = (name: string) =>
    Promise.resolve(ResponseEntity.fromJson(reply(name), Place.fromJson, { cacheJson: true }))
  const failure = () => Promise.resolve(ResponseEntity.failure<{ name?: string }>('No line'))

  test('serves the stored copy, then the fresh one', async () => {
    expect(await call(success('one'))).toEqual({ results: [['one', false]], errors: [] })
    expect((await call(success('two'))).results).toEqual([
      ['one', true],
      ['two', false],
    ])
    expect(await call(failure())).toEqual({ results: [['two', true]], errors: [] })
  })

  test('tells a caller that gets nothing at all', async () => {
    expect(await call(failure())).toEqual({ results: [], errors: ['No line'] })
  })

  test('drops a copy that cannot be read and delivers the fresh reply', async () => {
    await (
      await HiveHelper.instance.getBox(apiResultCache)
    ).put('latest', '{"code":"1000","data":{"name":5}}')
    expect((await call(success('fresh'))).results).toEqual([['fresh', false]])
    expect((await call(failure())).results).toEqual([['fresh', true]])
  })
})
