import { expect, test } from 'vitest'
import { find } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { emojisBox } from './emojiBoxes'
import type { EmojiListModel } from './EmojiListModel'
import { EmojiService } from './EmojiService'

const service = new EmojiService()

test('the pictures of each set can be loaded', async () => {
  const { cloud } = await signedInApp()
  const [normal, reactions, animated] = await Promise.all([
    service.getEmojiAsset('N'),
    service.getEmojiAsset('R'),
    service.getEmojiAsset('A'),
  ])
  expect(cloud.journal.entries('rest')[0]).toMatchObject({ query: { devicetype: 'P' } })
  expect(normal.data?.emoji?.[0]).toMatchObject({ id: 1, key: 'normal_emoji_1', counter: 0 })
  expect(normal.data?.emoji?.length).toBeGreaterThan(24)
  expect(reactions.data?.emoji?.length).toBeGreaterThan(4)
  expect(animated.data?.emoji?.at(-1)).toMatchObject({ islocked: true })
  for (const { data } of [normal, reactions, animated])
    expect(await fetch(data?.emoji?.at(-1)?.url ?? '')).toMatchObject({ status: 200 })
})

test('counters are stored and sent, and the set keeps its version', async () => {
  const { cloud } = await signedInApp()
  const box = await find('HiveHelper').getBox(emojisBox)
  const emoji = [{ id: 1 }, { id: 2, counter: 3 }, { id: 1, counter: 9 }]
  await box.put('emojis', { usertoken: 'secret', emoji })
  await box.put('EMOJI_VERSION', 4)

  const used = { usertoken: 'adult-anna.berg', emoji: [{ id: 1, counter: 2 }] }
  expect(await service.updateEmojiCount(used)).toMatchObject({ success: true })
  expect(box.get('EMOJI_VERSION')).toBe(4)
  const kept = box.get('emojis') as EmojiListModel
  expect(kept.emoji).toEqual([
    { id: 1, counter: 2 },
    { id: 2, counter: 3 },
  ])
  expect(JSON.stringify(emojisBox.kind.toBox(kept))).not.toContain('secret')
  expect(cloud.journal.entries('rest').at(-1)?.body).toEqual({
    usertoken: 'adult-anna.berg',
    emoji: [expect.objectContaining({ id: 1, counter: 2, url: null })],
  })
  expect((await service.getEmojiAsset('N')).data?.emoji?.[0]).toMatchObject({ counter: 2 })
})
