import { expect, test, vi } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { CallMethods } from './CallMethods'
import { nameIn } from './CallRequest'

test('the response to a call counts even if the account closes meanwhile, so that the call can be ended', async () => {
  const { cloud } = await signedInApp()
  accountScope.resume()
  cloud.faults.add({ on: 'rest', path: '/callmsg/', do: 'delay', milliseconds: 200 })
  const people = { callerId: '+15550001', callerName: '', callerPic: '', receiverId: '+15550002' }
  const receiver = { receiverName: '', receiverPic: '' }
  const call = { ...people, ...receiver, isVideo: false, uuid: '1', channelId: 'Phone_1' }
  const asking = new CallMethods().createCall(call, 'only-our-app-may-call')
  await vi.waitFor(() => expect(cloud.journal.entries('rest')).toHaveLength(1))
  await accountScope.close()
  expect(nameIn(await asking)).toBeTypeOf('number')
})
