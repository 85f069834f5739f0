import { expect, onTestFinished, test, vi } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { provide } from '@/core/registry'
import type { HiveHelper } from '@/platform/boxes/HiveHelper'
import { NoLine } from '@/platform/line/NoLine'
import { MessageType } from '@/platform/messages/ChatMessage'
import type { MessageDatabase } from '@/platform/messages/MessageDatabase'
import type { Session } from '@/platform/session/Session'
import type { ChatNetworkApi } from './ChatNetworkApi'
import { writeMedia } from './messageContent'
import { newMessage } from './newMessage'
import { Outbox } from './Outbox'

test('a picture that waits for the line is no business of whoever signs in next', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const readCopy = vi.fn<() => Blob>(() => new Blob(['picture']))
  provide('HiveHelper', () => ({ getBox: () => ({ get: readCopy }) }) as unknown as HiveHelper)
  const store = { find: () => ({ isDelivered: 0 }) }
  provide('MessageDatabase', () => ({ open: () => store }) as unknown as MessageDatabase)
  provide('Session', () => ({ fireStoreUserNo: '+15550001' }) as Session)
  const network: Partial<ChatNetworkApi> = {
    chatId: 'family',
    uploadMedia: () => Promise.reject(new NoLine()),
  }
  const content = writeMedia({ location: 'image-1.jpg' })
  const anna = { phone: '+15550001', nickname: 'Anna' }
  const message = { ...newMessage({ type: MessageType.image, text: '' }, anna, 1), content }

  accountScope.resume()
  const outcome = new Outbox('anna').send(network as ChatNetworkApi, message)
  await vi.advanceTimersByTimeAsync(1)
  expect(readCopy).toHaveBeenCalledTimes(1)
  await accountScope.close()
  await vi.advanceTimersByTimeAsync(60_000)
  await outcome
  expect(readCopy).toHaveBeenCalledTimes(1)
})
