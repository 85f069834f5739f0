import { t } from '@/core/texts/translations'
import { Picture } from '@/ui/pictures/Picture'
import styles from './QuiroMomentsEmptyPosts.module.css'

/** Shown in a feed without posts. */
export function QuiroMomentsEmptyPosts() {
  return (
    <div className={styles.empty}>
      <Picture name="pictures" size={100} />
      <h2>{t('welcome_to_quiro')}</h2>
      <p>{t('make_your_first_post_with_photo')}</p>
    </div>
  )
}
