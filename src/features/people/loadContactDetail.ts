import { find } from '@/core/registry'
import type { Relatives } from './records/Relatives'
import { personOf } from './records/RelativesModel'

/** Somebody who may not be a contact, as far as the app knows them already. */
interface Known {
  token?: string
  avatar?: string
  name?: string
  phone?: string
}

/** The person's record from the server. If the request fails, it has only what is known already. */
export async function loadContactDetail(known: Known): Promise<Relatives> {
  const { token = '', avatar, name, phone } = known
  const person = personOf((await find('ContactService').getRelatives(token)).data)
  return {
    ...person,
    token,
    avatar: avatar || person.avatar,
    name: person.name ?? name,
    phone: person.phone ?? phone,
  }
}
