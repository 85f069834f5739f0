import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { rooms } from '../../local-cloud/paths'

/** A text in the format of messages. */
export const encoded = (text: string) => Buffer.from(text).toString('base64')

/** The id of two people's chat room, in which either of them may come first. */
export function roomOf({ documents }: LocalCloud, one: string, other: string): string {
  const ids = documents.list(rooms).map(({ id }) => id)
  return ids.find((id) => id.includes(one) && id.includes(other))!
}
