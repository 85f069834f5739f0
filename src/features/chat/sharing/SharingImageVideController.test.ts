import { afterEach, expect, test, vi } from 'vitest'
import { find, provide, type Registered } from '@/core/registry'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { SharingImageVideController } from './SharingImageVideController'

const sent = vi.hoisted(() => [] as string[])
vi.mock('./sendSharedFile', () => ({
  sendSharedFile: async ({ name }: File, chatId: string) => {
    if (name.startsWith('broken')) throw new Error('Unreadable')
    sent.push(`${name} → ${chatId}`)
  },
}))
vi.mock('@/ui/dialogs/ToastUtils', () => {
  const say = vi.fn<(text: string) => void>()
  return { ToastUtils: { showToastInfo: say, showToastAlert: say, showToastWarning: say } }
})

const ask = vi.hoisted(() => vi.fn<() => Promise<'chat' | undefined>>())
vi.mock('./chooseShareTarget', () => ({ chooseShareTarget: ask }))

afterEach(() => {
  sent.length = 0
  vi.clearAllMocks()
})

interface Case {
  names: string[]
  chatId?: string
  isMarked?: boolean
  below?: string
  /** Whether the editor ends with a part of each film that is too large. */
  isCut?: boolean
}

/** A name that ends in a size has it. */
function fileOf(name: string): File {
  const [, size = 0] = /(\d+)$/.exec(name) ?? []
  return Object.defineProperty(new File([], name, { type: 'video/mp4' }), 'size', { value: +size })
}

async function share({ names, chatId = 'anna-ben', isMarked = true, below, isCut }: Case) {
  const moves: string[] = []
  const ben = { phone: 'ben', isAdult: true, isSelected: isMarked }
  const registered = {
    ContactListController: { contactList: [{ contacts: [ben] }] },
    ChatroomListController: { getChatId: () => chatId, viewState: 'idle' },
    Navigator: {
      argumentOf: (_: string, depth: number) => depth === 1 && below && { peerNumber: below },
      open: async () => isCut && { film: fileOf('part') },
      backFrom: async () => moves.push('back'),
      replace: async (_: string, { peerNumber }: { peerNumber: string }) => moves.push(peerNumber),
    },
  } as unknown as Registered
  provide('ContactListController', () => registered.ContactListController)
  provide('ChatroomListController', () => registered.ChatroomListController)
  provide('Navigator', () => registered.Navigator)
  const sharing = new SharingImageVideController()
  sharing.files = names.map(fileOf)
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
  ['a film of 60 MiB', { names: ['film62914560'] }, { sent: 1, moves: ['ben'], told: 0 }],
  ['a larger one', { names: ['film62914561'], isCut: true }, { sent: 1, moves: ['ben'], told: 1 }],
  ['that nobody cuts', { names: ['film62914561', 'b'] }, { sent: 1, moves: ['ben'], told: 2 }],
  ['from his chat', { names: ['a'], below: 'ben' }, { sent: 1, moves: ['back'], told: 0 }],
  ['from another', { names: ['a'], below: 'mia' }, { sent: 1, moves: ['ben'], told: 0 }],
])('a share goes out and leads to its chat: %s', async (_, given, expected) => {
  expect(await share(given)).toEqual(expected)
})

test('what is shared while the last share goes out is asked about next', async () => {
  const openPage = vi.fn<() => Promise<void>>(async () => {
    // The files are on their way to Ben.
    const sending = sharing.sharetoChat()
    if (openPage.mock.calls.length === 1) sharing.getLocalFile({ files: [second], unreadable: [] })
    await sending
  })
  await share({ names: [] })
  Object.assign(find('Navigator'), { open: openPage, backTo: async () => {}, prepare: () => {} })
  ask.mockResolvedValue('chat')
  const sharing = new SharingImageVideController()
  const [first, second] = [fileOf('first'), fileOf('second')]
  await sharing.navigateToShareMedia([first])
  expect(sent).toEqual(['first → anna-ben', 'second → anna-ben'])
  expect([ask.mock.calls.length, sharing.files]).toEqual([2, []])
})
