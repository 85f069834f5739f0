import { DateManager } from '@/core/dates/DateManager'
import { dayIn } from '@/core/dates/dayIn'
import { t } from '@/core/texts/translations'
import type { MobileAppVersion } from './MobileAppVersion'
import styles from './ReleaseNotes.module.css'

/** What a release has brought, and when. */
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

/** The day as the maker wrote it, wherever the phone is. */
const formattedDate = (date = '') =>
  DateManager.formatDateToString(new Date(`${dayIn(date)}T00:00`), 'dd MMM yyyy')
