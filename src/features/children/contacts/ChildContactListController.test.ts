import { expect, test, vi } from 'vitest'
import { appWithContacts } from '@/features/contacts/testing/appWithContacts'
import type { Fault } from '../../../../local-cloud/Faults'
import { ChildContactListController } from './ChildContactListController'

vi.mock('@/ui/dialogs/DualButtonDialog', () => ({ showDualButtonDialog: async () => true }))
vi.mock('@/ui/dialogs/Show', () => ({ Show: { during: (work: () => unknown) => work() } }))

class MiasContacts extends ChildContactListController {
  override handleError = vi.fn<() => void>()
}

interface Expected {
  wasShared?: boolean
  isRemoved: boolean
}

const sharing = { on: 'rest', path: '/api/device/locsharing' } as const
const refused = { ...sharing, do: 'refuse', method: 'DELETE', body: { code: '400', msg: 'No' } }

test.each<[string, Partial<Fault>[], Expected]>([
  ['shared', [], { isRemoved: true }],
  ['never shared', [], { wasShared: false, isRemoved: true }],
  ['shared, and the response was lost', [{ do: 'forget', times: 1 }], { isRemoved: true }],
  ['shared, and the server keeps it so', [refused as Fault], { isRemoved: false }],
  ['perhaps shared', [{ do: 'cut' }], { wasShared: false, isRemoved: false }],
])(
  "a child's contact is removed only once it doesn't see the child: %s",
  async (_, faults, expected) => {
    const { wasShared = true, isRemoved } = expected
    vi.stubGlobal('navigator', {})
    const cloud = await appWithContacts({})
    const mia = cloud.family.child('child-mia.berg')!
    mia.sharedWith = wasShared ? ['carla.stern'] : []
    for (const fault of faults) cloud.faults.add({ ...sharing, ...fault } as Fault)
    const contacts = new MiasContacts(mia.token, mia.username)
    await contacts.refreshList()
    const carla = contacts.list.find(({ username }) => username === 'carla.stern')!
    expect(await contacts.removeChildContact(carla)).toBe(isRemoved)
    expect(cloud.family.relations.tie('mia.berg', 'carla.stern') === undefined).toBe(isRemoved)
    expect(contacts.handleError).toHaveBeenCalledTimes(isRemoved ? 0 : 1)
    expect(mia.sharedWith).toEqual(isRemoved || !wasShared ? [] : ['carla.stern'])
  },
)
