import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { phoneBox } from '@/platform/boxes/HiveHelper'
import { MessageType, nameOfType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { isFilm, mediaOf } from './mediaOf'

const { image, video, audio, knock_image, knock_video } = MessageType
const withFile = new Set<MessageType>([image, video, audio, knock_image, knock_video])

/**
 * Files that wait to be uploaded, by sender and location. They are kept after signing out, like their
 * messages.
 */
const chatMedia = phoneBox<Blob>('chatMedia')

/**
 * Keeps a chosen file or a recording and resolves to its location for the message. On a full phone it is
 * only kept until the app ends.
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

/** Called when the account is deleted. */
export async function eraseCopies(): Promise<void> {
  await (await find('HiveHelper').getBox(chatMedia)).deleteAll(keyOf(''))
}

function keyOf(location: string): string {
  return `${find('Session').fireStoreUserNo} ${location}`
}

/** Whether a location is a file on this phone. All others are web addresses. */
export const isCopy = (location: string): boolean => /^[a-z_]+-\d+(\.\w+)?$/.test(location)

/**
 * The location of the phone's copy that a message shows. Texts may look like one, and forwarded messages
 * have their file on the web already.
 */
export function copyIn(message: ChatMessage): string | undefined {
  if (!withFile.has(message.type) || message.isForward) return undefined
  const { location } = mediaOf(message)
  return isCopy(location) ? location : undefined
}

/**
 * The name of a copy in the file storage. It stays the same when the message gets a new time, so that an
 * interrupted upload can be continued.
 */
export function uploadName(message: ChatMessage, copy: string): string {
  return copy.replace(/^[a-z_]+/, isFilm(message) ? 'Video' : 'IMG')
}

export function extensionOf(name: string): string {
  return /\.\w+$/.exec(name)?.[0].toLowerCase() ?? ''
}
