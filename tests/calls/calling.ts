import { expect } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { callPath, callRecordPath, messagesPath, userPath } from '../../local-cloud/paths'
import { openChat } from '../chats/chatting'
import { roomOf } from '../phone/documents'
import { Phone } from '../phone/Phone'

export const anna = '+15550001'
export const ben = '+15550002'

declare global {
  /** Every camera and microphone that the page has opened. */
  var opened: MediaStreamTrack[]
}

/** Anna's phone with an open chat. It records which cameras and microphones it opens. */
export async function annaInChat(
  cloud: LocalCloud,
  name: RegExp,
  { isInBrowser = false } = {},
): Promise<Phone> {
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]!, isInBrowser })
  await phone.page.evaluate(() => {
    globalThis.opened = []
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted)
      opened.push(...stream.getTracks())
      return stream
    }
  })
  await openChat(phone, name)
  return phone
}

/** What is open now: cameras ("video") and microphones ("audio"). */
export const openMedia = ({ page }: Phone): Promise<string[]> =>
  page.evaluate(() => opened.filter((track) => track.readyState === 'live').map(({ kind }) => kind))

export async function expectSilence(phone: Phone): Promise<void> {
  await expect.poll(() => openMedia(phone)).toEqual([])
}

/** The last call on the server: both sides' records, and whether it still rings. */
export function lastCall({ documents }: LocalCloud, caller: string, receiver: string) {
  const name = Number(documents.list([...userPath(caller), 'callhistory']).at(-1)?.id)
  const sides = [caller, receiver]
  return {
    records: sides.map((one) => documents.get(callRecordPath(one, name))),
    isRinging: sides.some((one) => documents.get(callPath(one)) !== undefined),
  }
}

/** The messages about missed calls in the chat of the two. */
export function missedCalls(cloud: LocalCloud, caller: string, receiver: string): unknown[] {
  const messages = cloud.documents.list(messagesPath(roomOf(cloud, caller, receiver)))
  return messages.filter(({ data }) => data.type === 13 && data.to === receiver)
}
