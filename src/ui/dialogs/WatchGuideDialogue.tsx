import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { PageView } from '../lists/PageView'
import { Drawing } from '../pictures/Drawing'
import { dialogStack } from './dialogStack'
import styles from './WatchGuideDialogue.module.css'

const STEPS = [
  { picture: 'WatchMenu0', text: 'navigate_to_settings' },
  { picture: 'WatchMenu1', text: 'choose_software_update' },
  { picture: 'WatchMenu2', text: 'check_for_update' },
  { picture: 'WatchMenu3', text: 'update_and_restart' },
] as const

/** The step that was looked at last, where the guide opens again. */
let watchGuidePage = 0

/** Shows the way to new software through the watch's own menu. */
export async function openWatchGuideDialogue(): Promise<void> {
  await dialogStack.open((close) => <WatchGuide onClose={() => close()} />, {
    label: t('how_to_upgrade'),
    corner: 10,
  })
}

function WatchGuide({ onClose }: { onClose: () => void }) {
  const [page, setPage] = useState(watchGuidePage)
  const turnTo = (next: number) => {
    watchGuidePage = next
    setPage(next)
  }
  return (
    <div className={styles.guide}>
      <h2>{t('how_to_upgrade')}</h2>
      <div className={styles.pictures}>
        <PageView
          pages={STEPS.map(({ picture }) => (
            <Drawing key={picture} name={picture} className={styles.picture} />
          ))}
          index={page}
          onChange={turnTo}
          isEndless
        />
      </div>
      <div className={styles.dots}>
        {STEPS.map(({ text }, index) => (
          <button
            key={text}
            type="button"
            aria-label={t(text)}
            aria-current={index === page && 'step'}
            onClick={() => turnTo(index)}
          />
        ))}
      </div>
      <p aria-live="polite">{t(STEPS[page]!.text)}</p>
      <CustomButton look="quiet" onClick={onClose}>
        {t('got_it')}
      </CustomButton>
    </div>
  )
}
