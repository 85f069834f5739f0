import { name, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  reportbyavatar: text('reportbyavatar'),
  reportbyname: name('reportbyname'),
  reportbytoken: text('reportbytoken'),
  reporteduseravatar: text('reporteduseravatar'),
  reportedusername: text('reportedusername'),
  reportedusertoken: text('reportedusertoken'),
}

/** A contact whose posts the user has hidden. */
export const ReportedRelationModel = record('ReportedRelationModel', fields)
export type ReportedRelationModel = RecordOf<typeof fields>
