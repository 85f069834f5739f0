import { integer, list, nested, text } from '@/core/records/fields'
import { asIs, asMoment, type Kind } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

/** Read from text, but written in epoch ms. */
const asVisit: Kind<Date> = { ...asMoment, toJson: (value) => value.getTime() }

const fields = {
  name: text('name').orElse(''),
  address: text('address').orElse(''),
  latestVisit: nested(asVisit, 'latest_visit').required(),
  countVisit: integer('count_visit').orElse(0),
  macAddress: text('mac_address').orElse(''),
  latitude: text('latitude').orElse(''),
  longitude: text('longitude').orElse(''),
  macaddressArr: list(asIs, 'macaddress_arr').orElse(() => []),
}

/** A place where a child was often on one day. */
export const KidsFrequentLocationModel = record('KidsFrequentLocationModel', fields)
export type KidsFrequentLocationModel = RecordOf<typeof fields>
