import { afterEach, expect, test, vi } from 'vitest'
import { provide, type Registered } from '@/core/registry'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { SharingImageVideController } from './SharingImageVideController'

const sent = vi.hoisted(() => [] as string[])
vi.mock('./sendSharedFile', () => ({
  sendSharedFile: async ({ name }: File, chatId: string) => {
    if (name.startsWith('broken')) throw new Error('Unreadable')
    sent.push(`${name} → ${chatId}`)
  },
}))
vi.mock('@/ui/dialogs/Show', () => ({ Show: { during: (work: () => unknown) => work() } }))
vi.mock('@/ui/dialogs/ToastUtils', () => {
  const say = vi.fn<(text: string) => void>()
  return { ToastUtils: { showToastInfo: say, showToastAlert: say, showToastWarning: say } }
})

afterEach(() => {
  sent.length = 0
  vi.clearAllMocks()
})

interface Case {
  names: string[]
  chatId?: string
  isMarked?: boolean
  below?: string
}

async function share({ names, chatId = 'anna-ben', isMarked = true, below }: Case) {
  const moves: string[] = []
  const ben = { phone: 'ben', isAdult: true, isSelected: isMarked }
  const registered = {
    ContactListController: { contactList: [{ contacts: [ben] }] },
    ChatroomListController: { getChatId: () => chatId, viewState: 'idle' },
    Navigator: {
      below: below && { name: '/ChatPage', argument: { peerNumber: below } },
      backFrom: async () => moves.push('back'),
      replace: async (_: string, { peerNumber }: { peerNumber: string }) => moves.push(peerNumber),
    },
  } as unknown as Registered
  provide('ContactListController', () => registered.ContactListController)
  provide('ChatroomListController', () => registered.ChatroomListController)
  provide('Navigator', () => registered.Navigator)
  const sharing = new SharingImageVideController()
  sharing.files = names.map((name) => new File([], name))
  await sharing.sharetoChat()
  const told = vi.mocked(ToastUtils.showToastInfo).mock.calls.flat()
  return { sent: sent.length, moves, told: told.length }
}

test.each<[string, Case, object]>([
  ['all of it', { names: ['a', 'b'] }, { sent: 2, moves: ['ben'], told: 0 }],
  ['all but one', { names: ['a', 'broken', 'b'] }, { sent: 2, moves: ['ben'], told: 1 }],
  ['nothing', { names: ['broken'] }, { sent: 0, moves: [], told: 1 }],
  ['to nobody', { names: ['a'], isMarked: false }, { sent: 0, moves: [], told: 1 }],
  ['without a room', { names: ['a'], chatId: '' }, { sent: 0, moves: [], told: 1 }],
  ['from his chat', { names: ['a'], below: 'ben' }, { sent: 1, moves: ['back'], told: 0 }],
  ['from another', { names: ['a'], below: 'mia' }, { sent: 1, moves: ['ben'], told: 0 }],
])('a share goes out and leads to its chat: %s', async (_, given, expected) => {
  expect(await share(given)).toEqual(expected)
})
