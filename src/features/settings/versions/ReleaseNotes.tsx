import { DateManager } from '@/core/dates/DateManager'
import { dayIn } from '@/core/dates/dayIn'
import { t } from '@/core/texts/translations'
import type { MobileAppVersion } from './MobileAppVersion'
import styles from './ReleaseNotes.module.css'

/** The notes and date of a release. */
export function ReleaseNotes({ release }: { release: MobileAppVersion }) {
  const { version, versionDate, changeLog } = release
  return (
    <article className={styles.notes}>
      <h2>
        {t('app_version')} <bdi>{version}</bdi>
      </h2>
      <time>{formattedDate(versionDate)}</time>
      <hr />
      <p dir="auto">{changeLog}</p>
    </article>
  )
}

/** The date as the server has it, whatever the phone's time zone. */
const formattedDate = (date = '') =>
  DateManager.formatDateToString(new Date(`${dayIn(date)}T00:00`), 'dd MMM yyyy')
