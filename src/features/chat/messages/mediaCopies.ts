import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { phoneBox } from '@/platform/boxes/HiveHelper'
import { MessageType, nameOfType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { mediaOf } from './mediaOf'

const { image, video, audio, knock_image, knock_video } = MessageType
const withFile = new Set<MessageType>([image, video, audio, knock_image, knock_video])

/**
 * Files that wait to be uploaded, by their sender and their location. They outlive signing out, as
 * the messages do that need them.
 */
const chatMedia = phoneBox<Blob>('chatMedia')

/**
 * Keeps a picked file or a recording; the answer names the location for the message. What a full
 * phone can't store is there until the app ends.
 */
export async function keepCopy({ type, timestamp }: ChatMessage, file: File) {
  const location = `${nameOfType(type)}-${timestamp}${extensionOf(file.name)}`
  const box = await find('HiveHelper').getBox(chatMedia)
  const isStored = await box.store(keyOf(location), file).then(
    () => true,
    (error: unknown) => {
      reportError('keepCopy', error)
      return false
    },
  )
  return { location, isStored }
}

export async function readCopy(location: string): Promise<Blob | undefined> {
  return (await find('HiveHelper').getBox(chatMedia)).get(keyOf(location))
}

export async function deleteCopy(location: string): Promise<void> {
  await (await find('HiveHelper').getBox(chatMedia)).delete(keyOf(location))
}

/** For an account that is deleted. */
export async function eraseCopies(): Promise<void> {
  await (await find('HiveHelper').getBox(chatMedia)).deleteAll(keyOf(''))
}

function keyOf(location: string): string {
  return `${find('Session').fireStoreUserNo} ${location}`
}

/** Everything else is an address on the web. */
export const isCopy = (location: string): boolean => /^[a-z_]+-\d+(\.\w+)?$/.test(location)

/**
 * The location of the copy that a message shows. A text may look like one, and what is forwarded is
 * on the web already: its first writer names no file of this phone.
 */
export function copyIn(message: ChatMessage): string | undefined {
  if (!withFile.has(message.type) || message.isForward) return undefined
  const { location } = mediaOf(message)
  return isCopy(location) ? location : undefined
}

export function extensionOf(name: string): string {
  return /\.\w+$/.exec(name)?.[0].toLowerCase() ?? ''
}
