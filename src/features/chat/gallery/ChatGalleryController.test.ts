import { observable } from 'mobx'
import { expect, onTestFinished, test, vi } from 'vitest'
import { messageOfMap, type ChatMessage } from '@/platform/messages/ChatMessage'
import { MessageController } from '../open/MessageController'
import type { OpenChat } from '../open/OpenChat'
import { ChatGalleryController } from './ChatGalleryController'

const [text, image, video] = [0, 1, 2]
const message = (
  timestamp: number,
  type: number,
  more: Partial<ChatMessage> = {},
): ChatMessage => ({
  ...messageOfMap({ type, timestamp, from: 'mia' }),
  docId: String(timestamp),
  ...more,
})

/**
 * Opens the gallery of a chat. The first page of messages is loaded, and `loadChatMessages` adds the
 * next ones.
 */
function open(pages: ChatMessage[][], timestamp: number) {
  const loaded = observable.box(pages[0]!, { deep: false })
  const repository = {
    get chatMessages() {
      return loaded.get()
    },
    get hasMoreMessages() {
      return pages.length > 1
    },
    loadChatMessages: async () => {
      pages.shift()
      loaded.set([...loaded.get(), ...pages[0]!])
    },
  }
  const chat = {
    repository,
    messageController: new MessageController(repository as never),
    people: new Map([['mia', { nickname: 'mia.berg', avatar: 'mia.jpg' }]]),
    isMine: () => false,
    nameOf: () => 'Mia',
  } as unknown as OpenChat
  const tapped = loaded.get().find((one) => one.timestamp === timestamp)!
  const gallery = new ChatGalleryController(chat, tapped)
  gallery.onInit()
  onTestFinished(() => gallery.onClose())
  const times = () => gallery.media.map((one) => one.timestamp)
  return { gallery, loaded, times }
}

test('the gallery opens at the tapped picture, and grows only at its older end', async () => {
  const first = [message(9, image), message(8, text), message(7, video), message(6, image)]
  const deleted = message(4, image, { rd: true })
  const { gallery, loaded, times } = open(
    [
      first,
      [message(5, text), deleted],
      [message(3, video), message(2, image)],
      [message(1, image)],
    ],
    7,
  )
  expect([gallery.index, times()]).toEqual([1, [9, 7, 6]])

  loaded.set([message(10, image), ...loaded.get()])
  gallery.onReady()
  await vi.waitFor(() => expect(times()).toEqual([9, 7, 6, 3, 2]))
  expect(gallery.shown?.timestamp).toBe(7)
  gallery.onPageChange(3)
  await vi.waitFor(() => expect(times()).toEqual([9, 7, 6, 3, 2, 1]))
})

test('a picture that is deleted while the gallery is open keeps its page', () => {
  const { gallery, loaded } = open([[message(2, image), message(1, image)]], 2)
  loaded.set([message(2, image, { rd: true }), message(1, image)])
  expect(gallery.media.map((one) => gallery.isGone(one))).toEqual([true, false])
})

test('the overlay hides after a while, and returns with a tap or another page', () => {
  vi.useFakeTimers()
  const { gallery } = open([[message(2, image), message(1, image)]], 2)
  const isVisibleAfter = (time: number) => {
    vi.advanceTimersByTime(time)
    return gallery.isOverlayVisible
  }
  expect([isVisibleAfter(4999), isVisibleAfter(1)]).toEqual([true, false])
  gallery.onTap()
  expect([isVisibleAfter(4999), isVisibleAfter(1)]).toEqual([true, false])
  gallery.onPageChange(1)
  gallery.onTap()
  expect(isVisibleAfter(0)).toBe(false)
})
