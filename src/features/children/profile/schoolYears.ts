import { DateManager } from '@/core/dates/DateManager'
import { dayIn } from '@/core/dates/dayIn'
import { t } from '@/core/texts/translations'
import { hasEnded, type Education } from '../records/Education'

/** "Sept 2022 - Present • 4B". */
export function schoolYears(education: Education): string {
  const { startdate = '-', enddate = '', classname = '' } = education
  const end = hasEnded(education) ? monthOf(enddate) : t('present')
  return `${monthOf(startdate)} - ${end} • ${classname}`
}

/** What is no day stays as it is written. */
function monthOf(text: string): string {
  const day = dayIn(text)
  // Without a zone the moment is the phone's own, as are the names of its months.
  return (day && DateManager.formatDateToString(new Date(`${day}T12:00`), 'MMM yyyy')) || text
}
