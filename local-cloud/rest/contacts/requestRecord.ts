import type { Request } from '../../family/people/Relations'
import type { LocalCloud } from '../../LocalCloud'
import { person } from '../accounts'

/** A request as the lists of open ones carry it. */
export const requestRecord = (cloud: LocalCloud, { from, to }: Request) => ({
  Requestee: person(cloud.family.named(to)),
  Requestor: person(cloud.family.named(from)),
  Status: 'ADD',
})
