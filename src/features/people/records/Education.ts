import { integer, onDevice, text } from '@/core/records/fields'
import { asFlag } from '@/core/records/kinds'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id', 0),
  childid: integer('childid', 1),
  country: text('country', 2),
  city: text('city', 3),
  schoolname: text('schoolname', 4),
  startdate: text('startdate', 5),
  enddate: text('enddate', 6),
  startfrom: text('startfrom', 7),
  classname: text('classname', 8),
  /** Whether to delete the school when the profile is saved. */
  isDelete: onDevice(asFlag),
}

/** One of the child's schools. */
export const Education = record('Education', fields, 11)
export type Education = RecordOf<typeof fields>

/** Any text other than a date, such as "now", means that the child still goes there. */
export const hasEnded = ({ enddate }: Education): boolean => enddate?.includes('-') ?? false

/** The text that is sent for a school. A leading "-" deletes the school. */
export function convertToString(education: Education): string {
  const { id, country, city, schoolname, startdate, enddate, startfrom, classname } = education
  const end = hasEnded(education) ? enddate : ''
  const line = [id, country, city, schoolname, startdate, end, startfrom, classname]
    .map((value) => value ?? 'null')
    .join(';')
  return education.isDelete ? `-${line}` : line
}
