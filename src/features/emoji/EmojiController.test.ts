import { beforeEach, describe, expect, test } from 'vitest'
import { find } from '@/core/registry'
import { provideSettings } from '@/features/settings/feature'
import { provideVersions } from '@/features/settings/versions/feature'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { emojisBox } from './emojiBoxes'
import { mostUsed, pagesOf } from './EmojiModel'
import { provideEmoji } from './feature'

const emoji = (count: number) => Array.from({ length: count }, (_, id) => ({ id, counter: id }))

test.each([
  [0, []],
  [12, [12]],
  [13, [12, 1]],
  [25, [12, 12, 1]],
])('%d emoji fill pages of %j', (count, sizes) => {
  expect(pagesOf(emoji(count), 'N').map((page) => page.emoji.length)).toEqual(sizes)
})

test('the ten most used come first, and unused ones are left out', () => {
  expect(mostUsed(emoji(15)).map(({ id }) => id)).toEqual([14, 13, 12, 11, 10, 9, 8, 7, 6, 5])
  expect(mostUsed([{ id: 1, counter: 0 }, { id: 2 }])).toEqual([{ id: 2 }])
})

describe('the sets of emoji', () => {
  const asked = () => cloud.journal.requestsTo('/api/etc/emojiasset').length
  let cloud: Awaited<ReturnType<typeof signedInApp>>['cloud']

  beforeEach(async () => {
    ;({ cloud } = await signedInApp())
    provideEmoji()
    provideSettings()
    await find('HiveHelper').deleteBox(emojisBox)
  })

  test('are requested once, and again when the server has a newer version', async () => {
    const pages = await find('EmojiController').emojiList(true)
    expect(pages[0]?.emoji.length).toBeGreaterThan(0)
    await find('EmojiController').recentEmojiList()
    expect(asked()).toBe(1)

    provideEmoji()
    await find('EmojiController').emojiList(true)
    expect(asked()).toBe(1)

    provideEmoji()
    find('AppVersionService').latestAppVersion = { emojiVersion: 99 }
    await find('EmojiController').emojiList(true)
    expect(asked()).toBe(2)
  })

  test('are shown without a request once the app has looked for a new release', async () => {
    await find('EmojiController').emojiList(true)
    // The app starts again.
    provideEmoji()
    provideSettings()
    provideVersions()
    await find('ChangelogController').initVersionCheck()
    cloud.journal.clear()
    expect(await find('EmojiController').emojiList(true)).not.toEqual([])
    expect(cloud.journal.entries('rest')).toEqual([])
  })

  test.each([
    ['fails to send newer ones', { status: 500 }],
    ['sends an empty set', { status: 200, body: { code: '1000', data: { emoji: [] } } }],
  ])('stay when the server %s', async (_, answer) => {
    const before = await find('EmojiController').emojiList(true)
    provideEmoji()
    find('AppVersionService').latestAppVersion = { emojiVersion: 99 }
    cloud.faults.add({ on: 'rest', path: '/api/etc/emojiasset', do: 'refuse', ...answer })
    expect(await find('EmojiController').emojiList(true)).toEqual(before)
  })

  test('keep no counters for the next user', async () => {
    const [first] = (await find('EmojiController').emojiList(true))[0]!.emoji
    await find('EmojiController').updateEmojiCount(first!.url!)

    await find('Session').end()
    const [, ben] = cloud.family.adults
    Object.assign(find('LocalStorage'), { accessToken: ben!.token })
    await find('Session').begin()
    provideEmoji()
    expect(await find('EmojiController').recentEmojiList()).toEqual([])
  })

  test('a sent emoji is counted', async () => {
    const controller = find('EmojiController')
    const [page] = await controller.emojiList(true)
    const sent = page!.emoji[3]!
    await controller.updateEmojiCount(sent.url!)
    const [recent] = await controller.recentEmojiList()
    expect(recent?.emoji.find(({ id }) => id === sent.id)?.counter).toBe((sent.counter ?? 0) + 1)
  })
})
