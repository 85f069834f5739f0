import { inject, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { provide } from '@/core/registry'
import { translations } from '@/core/texts/translations'
import type { Emoji } from './Emoji'
import { EmojiConfettiAnimation } from './EmojiConfettiAnimation'
import { EmojiKeyboard } from './EmojiKeyboard'
import { pagesOf } from './EmojiModel'
import type { EmojiController } from './EmojiController'
import { provideEmoji } from './feature'
import texts from './texts.json'

const fileAt = (path: string) =>
  `${inject('cloudUrl')}/v0/b/local/o/${encodeURIComponent(path)}?alt=media`

const emoji: Emoji[] = [1, 2, 3].map((id) => ({
  id,
  seq: id,
  key: `normal_emoji_${id}`,
  url: fileAt(`emoji/N${id}.svg`),
}))

translations.add({
  en: { emoji: 'Emoji', emoji_normal: texts.emoji_normal.en, knock_knock: 'Knock, knock' },
})

test('the keyboard opens with all emoji if none was sent yet', async () => {
  const controller = {
    emojiList: async () => pagesOf(emoji, 'N'),
    animateEmojiList: async () => [],
    recentEmojiList: async () => pagesOf([], 'RE'),
  }
  provide('EmojiController', () => controller as unknown as EmojiController)
  const keyboard = await render(<EmojiKeyboard source="chat" onEmojiTap={() => {}} />)
  await expect
    .element(keyboard.getByRole('tab', { selected: true }))
    .toHaveAccessibleName('All emoji')
  await expect.element(keyboard.getByRole('button', { name: 'Emoji 2' })).toBeVisible()
})

test('each emoji stays within its own place on a tablet', async () => {
  const controller = {
    emojiList: async () => pagesOf(emoji, 'N'),
    animateEmojiList: async () => [],
    recentEmojiList: async () => pagesOf([], 'RE'),
  }
  provide('EmojiController', () => controller as unknown as EmojiController)
  const keyboard = await render(
    <div style={{ width: 820 }}>
      <EmojiKeyboard source="chat" onEmojiTap={() => {}} />
    </div>,
  )
  const tile = keyboard.getByRole('button', { name: 'Emoji 2' })
  const picture = () => tile.element().querySelector('img')!.getBoundingClientRect()
  await vi.waitFor(() => expect(picture().height).toBeGreaterThan(0))
  expect(picture().bottom).toBeLessThanOrEqual(tile.element().getBoundingClientRect().bottom)
})

test('a second tap sends the same emoji again, and the knock isn’t sent as an emoji', async () => {
  const recent = [emoji[2]!, emoji[1]!]
  const controller = {
    emojiList: async (isChat: boolean) => pagesOf(isChat ? emoji : emoji.slice(1), 'N'),
    animateEmojiList: async () => [],
    recentEmojiList: async () => pagesOf(recent, 'RE'),
  }
  provideEmoji()
  provide('EmojiController', () => controller as unknown as EmojiController)
  // The tap is counted, so the tapped emoji would now come first.
  const onEmojiTap = vi.fn<(emoji: Emoji) => void>(() => void recent.reverse())
  const onSendKK = vi.fn<() => void>()
  const keyboard = await render(
    <EmojiKeyboard source="chat" onEmojiTap={onEmojiTap} onSendKK={onSendKK} />,
  )

  const second = keyboard.getByRole('button', { name: 'Emoji 2' })
  await second.click()
  await second.click()
  expect(onEmojiTap.mock.calls.map(([{ id }]) => id)).toEqual([2, 2])

  await keyboard.getByRole('tab', { name: 'All emoji' }).click()
  await keyboard.getByRole('button', { name: 'Knock, knock' }).click()
  expect(onSendKK).toHaveBeenCalledOnce()
  expect(onEmojiTap).toHaveBeenCalledTimes(2)
})

test.each([
  ['emoji/A1.lottie', 1],
  ['emoji/missing.lottie', 0],
])('a burst of %s ends', async (path, starts) => {
  const onStart = vi.fn<() => void>()
  const onEnd = vi.fn<() => void>()
  await render(
    <div style={{ position: 'fixed', inset: 0 }}>
      <EmojiConfettiAnimation emojiUrl={fileAt(path)} count={8} onStart={onStart} onEnd={onEnd} />
    </div>,
  )
  await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce())
  expect(onStart).toHaveBeenCalledTimes(starts)
})
