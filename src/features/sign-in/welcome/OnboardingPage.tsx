import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { Drawing } from '@/ui/pictures/Drawing'
import type { DrawingName } from '@/ui/pictures/drawings'
import { CircleIndicator } from './CircleIndicator'
import styles from './OnboardingPage.module.css'

interface Props {
  title: string
  description: string
  image: DrawingName
  /** The page that the pager shows. */
  currentPage: number
  /** Opens the feature that the page is about. */
  onTap?: () => unknown
}

export const OnboardingPage = observer(function OnboardingPage(props: Props) {
  const { title, description, image, currentPage, onTap } = props
  return (
    <section className={styles.page}>
      <h1>{title}</h1>
      <Drawing name={image} className={styles.image} />
      <p>{description}</p>
      <CircleIndicator currentPage={currentPage} />
      <div className={styles.action}>
        {onTap && (
          <CustomButton look="flat" isWide onClick={onTap}>
            {t('take_me_there')}
          </CustomButton>
        )}
      </div>
      <CustomButton look="plain" onClick={() => find('Navigator').backFrom('/welcomePage')}>
        {t('Skip')}
      </CustomButton>
    </section>
  )
})
