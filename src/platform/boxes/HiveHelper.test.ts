import 'fake-indexeddb/auto'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { moment, number, text } from '@/core/records/fields'
import { record } from '@/core/records/record'
import { find } from '@/core/registry'
import { ResponseEntity } from '../http/ResponseEntity'
import { boxDatabase } from './boxDatabase'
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
  test('after a restart a record has the fields that it stores and no others', async () => {
    const box = await find('HiveHelper').getBox(places)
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

  test('closing an account empties its boxes, even after a late write, and keeps the others', async () => {
    const box = await find('HiveHelper').getBox(places)
    await box.put('home', { name: 'Home' })
    await (await find('HiveHelper').getBox(language)).put('en', 'English')
    await accountScope.close()
    await box.put('late', { name: 'From a reply of the last account' })
    expect((await find('HiveHelper').getBox(places)).isEmpty).toBe(true)
    expect((await afterRestart().getBox(places)).isEmpty).toBe(true)
    expect((await afterRestart().getBox(language)).get('en')).toBe('English')
  })
})

describe('what belongs to the account', () => {
  const Visit = record('Visit', { at: moment('at', 0), place: text('place', 1) }, 911)
  const visits = accountBox('visits', Visit)
  const anything = accountBox<unknown>('anything')
  const stored = () => boxDatabase.ask((database) => database.getAll('account'))

  test('is stored encrypted and read with its dates and bytes', async () => {
    const visit = { at: new Date(1_700_000_000_123), place: 'At the token-1 tree' }
    const odd = {
      bytes: new Uint8Array([0, 255, 7]),
      $date: 'no date',
      list: [null, { when: new Date(5), most: Infinity }],
    }
    await (await find('HiveHelper').getBox(visits)).put('last', visit)
    await (await find('HiveHelper').getBox(anything)).put('odd', odd)
    const sealed = await stored()
    expect(sealed).toHaveLength(2)
    for (const entry of sealed as ArrayBuffer[])
      expect(Buffer.from(entry).toString('latin1')).not.toMatch(/token|date/)
    const again = afterRestart()
    expect((await again.getBox(visits)).get('last')).toEqual(visit)
    expect((await again.getBox(anything)).get('odd')).toEqual(odd)
  })

  test('is read even if an older version stored it unencrypted', async () => {
    const visit = { type: 911, fields: { 0: new Date(5), 1: 'Home' } }
    await boxDatabase.ask((database) => database.put('account', visit, ['visits', 'old']))
    const box = await afterRestart().getBox(visits)
    expect(box.get('old')).toEqual({ at: new Date(5), place: 'Home' })
  })

  test('is written in the order of the calls', async () => {
    const box = await find('HiveHelper').getBox(anything)
    await Promise.all([box.put('last', 'long'.repeat(1e6)), box.delete('last'), box.put('last', 2)])
    expect((await afterRestart().getBox(anything)).get('last')).toBe(2)
  })
})

describe('the database of the boxes', () => {
  /** Makes the next attempts to open a database fail. */
  const refuse = (times: number) => {
    const open = vi.spyOn(indexedDB, 'open')
    for (let time = 0; time < times; time++)
      open.mockImplementationOnce(() => {
        throw new DOMException('Full', 'UnknownError')
      })
  }
  const endConnection = () => boxDatabase.ask(async (database) => database.close())

  test('is opened again when the system has closed the connection', async () => {
    const box = await find('HiveHelper').getBox(places)
    await endConnection()
    await box.put('home', { name: 'Home' })
    expect((await afterRestart().getBox(places)).get('home')).toEqual({ name: 'Home' })
  })

  test('leaves the boxes empty, but working, while it cannot be opened', async () => {
    await (await find('HiveHelper').getBox(places)).put('home', { name: 'Home' })
    await endConnection()
    refuse(2)
    const helper = afterRestart()
    const box = await helper.getBox(places)
    expect(box.isEmpty).toBe(true)
    await box.put('school', { name: 'School' })
    expect(box.values).toEqual([{ name: 'School' }])

    expect((await helper.getBox(places)).values).toEqual([{ name: 'Home' }, { name: 'School' }])
    refuse(1)
    await endConnection()
    await expect(box.store('lake', { name: 'Lake' })).rejects.toThrow('boxes')
  })
})

describe('a cached request', () => {
  const reply = (name: string) => ({ code: '1000', data: { name } })
  const call = async (answer: Promise<ResponseEntity<{ name?: string }>>) => {
    const onResult = vi.fn<(name: string | undefined, fromCache: boolean) => void>()
    const onError = vi.fn<(text: string) => void>()
    await find('HiveHelper').cacheApiCall(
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
  const failure = () => Promise.resolve(ResponseEntity.failure<{ name?: string }>('No connection'))

  test('passes on the stored copy, then the new response', async () => {
    expect(await call(success('one'))).toEqual({ results: [['one', false]], errors: [] })
    expect((await call(success('two'))).results).toEqual([
      ['one', true],
      ['two', false],
    ])
    expect(await call(failure())).toEqual({ results: [['two', true]], errors: [] })
  })

  test('reports a failure if there is no copy either', async () => {
    expect(await call(failure())).toEqual({ results: [], errors: ['No connection'] })
  })

  test('deletes a copy that cannot be read and passes on the new response', async () => {
    await (
      await find('HiveHelper').getBox(apiResultCache)
    ).put('latest', '{"code":"1000","data":{"name":5}}')
    expect((await call(success('fresh'))).results).toEqual([['fresh', false]])
    expect((await call(failure())).results).toEqual([['fresh', true]])
  })
})
