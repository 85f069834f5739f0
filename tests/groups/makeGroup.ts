import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { groupPath } from '../../local-cloud/paths'

/** Creates a group as if its first member had done so an hour ago. Returns its id. */
export function makeGroup(
  { documents }: LocalCloud,
  name: string,
  members: readonly [string, ...string[]],
  more: Record<string, unknown> = {},
): string {
  const start = Date.now() - 3_600_000
  const [creator] = members
  const id = `${creator}--${start}`
  documents.set(groupPath(id), {
    id,
    type: 'Both User & Admin Messages Allowed',
    name,
    createdby: creator,
    createdon: new Date(start),
    adminlist: [creator],
    memberslist: members,
    iDfltrd: id.replaceAll('-', '').slice(1),
    photourl: null,
    ...Object.fromEntries(
      members.flatMap((one) => [
        [one, start],
        [`${one}-joinedOn`, start],
      ]),
    ),
    ...more,
  })
  return id
}
