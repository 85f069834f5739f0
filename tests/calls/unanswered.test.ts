import { expect, test } from 'vitest'
import { callPath } from '../../local-cloud/paths'
import { openChat, says } from '../chats/chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'
import { anna, ben, expectSilence, lastCall, missedCalls, annaInChat } from './calling'

const start = '/callmsg/api/v1/call'
const ended = { records: [{ STATUS: 'ended' }, { STATUS: 'ended' }], isRinging: false }

test('a call that nobody answers ends after half a minute, and the other phone shows one missed call', async () => {
  const cloud = await startCloud()
  cloud.calls.reaction = 'ignore'
  const hers = await annaInChat(cloud, /^Ben Berg/)
  const his = await Phone.open(cloud, { owner: cloud.family.adults[1]! })
  await hers.page.clock.install()
  await hers.tap('Voice call')
  await hers.page.getByText('Calling…').waitFor()
  const channel = () => String(cloud.documents.get(callPath(anna))?.channel_id)
  await expect.poll(() => cloud.calls.channels.has(channel())).toBe(true)
  // The phone learns a moment later that it has joined.
  await hers.page.waitForTimeout(1000)
  await hers.page.clock.fastForward(20_000)
  await hers.page.waitForTimeout(1000)
  expect(lastCall(cloud, anna, ben)).toMatchObject({ isRinging: true })
  await hers.page.clock.fastForward(10_000)
  await hers.page.getByText('Call ended').waitFor()
  await expectSilence(hers)
  await expect.poll(() => lastCall(cloud, anna, ben)).toMatchObject(ended)
  await openChat(his, /^Anna Berg/)
  await says(his, /^Missed voice call at/).waitFor()

  await hers.tap('Close')
  await hers.page.getByPlaceholder('Write a message').waitFor()
  await hers.page.waitForTimeout(1000)
  expect(missedCalls(cloud, anna, ben)).toHaveLength(1)
  expect(await says(his, /^Missed voice call at/).count()).toBe(1)
})

test('a watch that does not respond is not called', async () => {
  const cloud = await startCloud()
  cloud.watches.answerAfter = Infinity
  const phone = await annaInChat(cloud, /^Mia/)
  await phone.page.clock.install()
  await phone.tap('Video call')
  const isAsked = () => cloud.journal.entries('broker').some(({ what }) => what === 'publish')
  await expect.poll(isAsked).toBe(true)
  await phone.page.clock.fastForward(15_000)
  await phone.page.getByText("That didn't work. Please try again later.").waitFor()
  await phone.page.getByPlaceholder('Write a message').waitFor()
  await expectSilence(phone)
  await phone.page.clock.fastForward(40_000)
  await phone.page.waitForTimeout(1000)
  expect(cloud.journal.requestsTo(start)).toEqual([])
  expect(missedCalls(cloud, anna, 'mia.berg')).toEqual([])
  expect(lastCall(cloud, anna, 'mia.berg')).toEqual({
    records: [undefined, undefined],
    isRinging: false,
  })
})

test('hanging up before the call has begun leaves no call open or ringing', async () => {
  const cloud = await startCloud()
  const phone = await annaInChat(cloud, /^Ben Berg/)
  cloud.faults.add({ on: 'rest', path: start, do: 'delay', milliseconds: 3000, times: 1 })
  await phone.tap('Video call')
  const asked = () => cloud.journal.requestsTo(start).length > 0
  await expect.poll(asked).toBe(true)
  await phone.tap('End call')
  await expectSilence(phone)
  await expect.poll(() => lastCall(cloud, anna, ben)).toMatchObject(ended)
  // The microphone opens only after the response.
  expect(await phone.page.evaluate(() => opened.map(({ kind }) => kind))).toEqual(['video'])
  await expect.poll(() => missedCalls(cloud, anna, ben)).toHaveLength(1)
  expect(cloud.calls.devices.size).toBe(0)
})

test('a call whose response was lost is ended, and a refused one leaves no trace', async () => {
  const cloud = await startCloud()
  cloud.calls.reaction = 'ignore'
  const phone = await annaInChat(cloud, /^Ben Berg/)
  const sorry = phone.page.getByText("That didn't work. Please try again later.")
  // An outdated call token must not sign the user out.
  cloud.faults.add({ on: 'rest', path: start, do: 'refuse', status: 401, times: 1 })
  await phone.tap('Voice call')
  await sorry.waitFor()
  await sorry.waitFor({ state: 'detached' })
  expect(lastCall(cloud, anna, ben).records).toEqual([undefined, undefined])
  expect(missedCalls(cloud, anna, ben)).toEqual([])

  cloud.faults.add({ on: 'rest', path: start, do: 'forget', times: 1 })
  await phone.tap('Voice call')
  await sorry.waitFor()
  await expect.poll(() => lastCall(cloud, anna, ben)).toMatchObject(ended)
  await expect.poll(() => missedCalls(cloud, anna, ben)).toHaveLength(1)
  await expectSilence(phone)
})

test('a second call after a failed one stays open', async () => {
  const cloud = await startCloud()
  cloud.calls.ringFor = 0
  const phone = await annaInChat(cloud, /^Ben Berg/)
  const { page } = phone
  cloud.faults.add({ on: 'rest', path: start, do: 'refuse', status: 502, times: 1 })
  await phone.tap('Voice call')
  await page.getByText("That didn't work. Please try again later.").waitFor()
  await phone.tap('Voice call')
  await page.getByText('00:00:0').waitFor()
  // By now the app has checked twice for a call whose response was lost.
  await page.getByText('00:00:06').waitFor()
  expect(lastCall(cloud, anna, ben)).toMatchObject({
    records: [{ STATUS: 'pickedup' }, {}],
    isRinging: true,
  })
  await phone.tap('End call')
})
