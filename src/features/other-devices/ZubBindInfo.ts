import { text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  avatar: text('avatar').orElse(''),
  name: text('name').orElse(''),
  token: text('token').orElse(''),
}

/** The owner of a device that was just linked. */
export const ZubBindInfo = record('ZubBindInfo', fields)
export type ZubBindInfo = RecordOf<typeof fields>
