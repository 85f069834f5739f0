import type { Request } from '../../family/people/Relations'
import type { LocalCloud } from '../../LocalCloud'
import { person } from '../accounts'

/** An open request in the server's format. */
export const requestRecord = (cloud: LocalCloud, { from, to }: Request) => ({
  Requestee: person(cloud.family.named(to)),
  Requestor: person(cloud.family.named(from)),
  Status: 'ADD',
})
