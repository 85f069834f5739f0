import { expect, test } from 'vitest'
import { openChat } from '../chats/chatting'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'
import { anna, annaInChat, ben, lastCall } from './calling'

test('two people call each other: when the first one hangs up, the other call is answered', async () => {
  const cloud = await startCloud()
  cloud.calls.ringFor = 8000
  const hers = await annaInChat(cloud, /^Ben Berg/)
  const his = await Phone.open(cloud, { owner: cloud.family.adults[1] })
  await openChat(his, /^Anna Berg/)
  await hers.tap('Voice call')
  await hers.page.getByText('Calling…').waitFor()
  await his.tap('Voice call')
  await his.page.getByText('Calling…').waitFor()

  await hers.tap('End call')
  await his.page.getByText('00:00:0').waitFor()
  await his.tap('End call')
  await expect.poll(() => lastCall(cloud, ben, anna).isRinging).toBe(false)
})
