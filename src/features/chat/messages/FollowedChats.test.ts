import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import type { Documents } from '@/platform/documents/Documents'
import type { MessageDatabase } from '@/platform/messages/MessageDatabase'
import { FollowedChats } from './FollowedChats'

test('whoever is out of a chat receives nothing more of it, also while its page is open', async () => {
  const stopped: string[] = []
  const followMessages: Documents['followMessages'] =
    (_, { chatId }) =>
    () =>
      void stopped.push(chatId)
  provide('Documents', () => ({ followMessages }) as unknown as Documents)
  const database = { connect: async () => ({}), followLoss: () => () => {} }
  provide('MessageDatabase', () => database as unknown as MessageDatabase)
  const chats = new FollowedChats()
  for (const chatId of ['trip', 'family'])
    chats.follow({ collection: [], chatId, userId: 'anna', from: 0 }, () => {})
  chats.leave('trip')
  await vi.waitFor(() => expect(stopped).toEqual(['trip']))
})
