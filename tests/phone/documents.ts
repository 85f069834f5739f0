import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { rooms } from '../../local-cloud/paths'

/** A text as messages carry it. */
export const encoded = (text: string) => Buffer.from(text).toString('base64')

/** The room in which two people write to each other, whoever of them comes first in its name. */
export function roomOf({ documents }: LocalCloud, one: string, other: string): string {
  const ids = documents.list(rooms).map(({ id }) => id)
  return ids.find((id) => id.includes(one) && id.includes(other))!
}
