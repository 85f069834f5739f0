import { expect, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { reportErrorsTo } from '@/core/reportError'
import type { Session } from '@/platform/session/Session'
import type { LocalStorage } from '@/platform/settings/LocalStorage'
import { ChatKeyboardController } from './ChatKeyboardController'
import type { OpenChat } from './OpenChat'

const ask = vi.hoisted(() => vi.fn<() => Promise<boolean>>())
vi.mock('@/ui/dialogs/PositiveNegativeDialog', () => ({ showPositiveNegativeDialog: ask }))

test('a picture that the phone cannot store is offered for another try', async () => {
  reportErrorsTo(() => {})
  const sharedPreferences = { text: () => '' }
  provide('Session', () => ({}) as Session)
  provide('LocalStorage', () => ({ sharedPreferences }) as unknown as LocalStorage)
  const write = vi.fn<OpenChat['write']>().mockRejectedValue(new Error('full'))
  const keyboard = new ChatKeyboardController({ chatId: 'a-b', write } as unknown as OpenChat)
  const picture = new File([], 'picture.jpg')

  ask.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  await keyboard.onTakeFile(picture)
  expect(write.mock.calls.map(([, file]) => file)).toEqual([picture, picture])
})
