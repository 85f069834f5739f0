import { expect, test } from 'vitest'
import { find } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { RelationService } from './RelationService'

const service = new RelationService()
const token = (username: string) => `adult-${username}`
const anna = token('anna.berg')

/** Sends the next requests as another user. */
const signInAs = (username: string) =>
  Object.assign(find('LocalStorage'), { accessToken: token(username) })

const members = async () => (await service.getFamilyMember()).dataList.map(({ name }) => name)

test('people can be invited into the family, accept or decline, and be removed', async () => {
  await signedInApp()
  expect((await service.getFamilyMember()).dataList[0]).toEqual({
    token: anna,
    familytoken: 'family-anna.berg',
    name: 'Anna Berg',
    avatar: expect.any(String),
    phone: '+15550001',
    isparent: true,
    isadmin: true,
    username: 'anna.berg',
    isSelected: false,
  })
  expect((await service.getFamilyPendingRequests()).dataList).toMatchObject([
    { requestor: { name: 'Carla Stern' }, requestee: { token: anna }, status: 'ADD' },
  ])
  expect(await service.addFamily([token('dora.lind'), token('hana.sato')])).toMatchObject({
    success: true,
    data: { isSuccess: true },
  })
  const invited = (await service.getPendingRequestsStatus()).dataList
  expect(invited.map(({ requestee }) => requestee?.name)).toEqual([
    'Greta Falk',
    'Dora Lind',
    'Hana Sato',
  ])

  signInAs('hana.sato')
  await service.rejectFamilyMemberInvitation(token('hana.sato'), anna)
  signInAs('dora.lind')
  expect(await service.acceptFamilyMemberInvitation(token('dora.lind'), anna)).toMatchObject({
    data: { familyToken: 'family-anna.berg', isSuccess: true },
  })
  expect(await service.removeFamily(token('ben.berg'), 'ben.berg')).toMatchObject({
    message: 'Only the administrator can do this',
  })
  signInAs('anna.berg')
  expect(await members()).toContain('Dora Lind')
  expect((await service.getPendingRequestsStatus()).dataList).toHaveLength(1)
  await service.removeFamily(token('dora.lind'), 'dora.lind')
  expect(await members()).not.toContain('Dora Lind')
})

test('a child can be handed over to another administrator', async () => {
  const { cloud } = await signedInApp()
  const emma = cloud.family.named('emma.berg')
  await service.acceptRejectTranfer(token('ben.berg'), emma.token, 'acceptTransfer')
  expect(emma).toMatchObject({ admin: 'anna.berg' })

  await service.childTransfer(token('ben.berg'), emma.token)
  await service.childTransfer(token('greta.falk'), emma.token)
  expect((await service.getRequestorPendingTransfer()).dataList[0]).toEqual({
    child: { avatar: expect.any(String), name: 'Emma', token: emma.token },
    requestee: {
      avatar: expect.any(String),
      name: 'Ben Berg',
      phone: '+15550002',
      token: token('ben.berg'),
    },
    requestor: { avatar: expect.any(String), name: 'Anna Berg', phone: '+15550001', token: anna },
    status: 'ADD',
  })
  await service.deleteChildTransfer(token('greta.falk'), emma.token)
  signInAs('ben.berg')
  await service.acceptRejectTranfer(anna, emma.token, 'rejectTransfer')
  signInAs('anna.berg')
  expect((await service.getRequestorPendingTransfer()).dataList).toEqual([])
  expect(emma).toMatchObject({ admin: 'anna.berg' })
})

test('a contact of the user or a child can be edited, hidden and removed', async () => {
  const { cloud } = await signedInApp()
  const carla = token('carla.stern')
  const lastBody = () => cloud.journal.entries('rest').at(-1)?.body

  await service.updateRelatives(carla, 'Carlotta')
  expect(lastBody()).toEqual({ langID: 'en', token: anna, relatives: carla, alias: 'Carlotta' })
  await service.updateRelatives(carla, 'Tante', 3, 'child-mia.berg')
  const { relations } = cloud.family
  expect(relations.tie('anna.berg', 'carla.stern')).toMatchObject({ alias: 'Carlotta', roleId: 2 })
  expect(relations.tie('mia.berg', 'carla.stern')).toMatchObject({ alias: 'Tante', roleId: 3 })

  await service.hideQuiro(carla)
  expect(lastBody()).toEqual({ langID: 'en', token: anna, reportuser: carla, reportby: anna })
  await service.hideQuiro(carla, { status: 'kidOnly' })
  expect(lastBody()).toMatchObject({ kidonly: true })
  expect(lastBody()).not.toHaveProperty('adultandkid')
  expect((await service.getReportedUserList()).dataList).toEqual([
    {
      reportbyavatar: expect.any(String),
      reportbyname: 'Anna Berg',
      reportbytoken: anna,
      reporteduseravatar: expect.any(String),
      reportedusername: 'Carla Stern',
      reportedusertoken: carla,
    },
  ])
  await service.unhideQuiro(carla)
  expect((await service.getReportedUserList()).dataList).toEqual([])

  await service.removeChildContact('child-mia.berg', carla, false)
  expect(relations.tie('carla.stern', 'mia.berg')).toBeUndefined()
  expect(relations.tie('carla.stern', 'anna.berg')).toBeDefined()
  await service.removeContact(carla, true)
  expect(relations.tie('carla.stern', 'anna.berg')).toBeUndefined()
})
