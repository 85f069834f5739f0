import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef, useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomRadio } from '@/ui/form/CustomRadio'
import styles from './SafetyGuidelinesHelper.module.css'

const SECTIONS = [1, 2, 3, 4, 5, 6, 7, 8] as const
const CONSENT = 1

/** px of tolerance, since the scroll position of a zoomed page is never quite at the end. */
const CLOSE_ENOUGH = 2

export const SafetyGuidelinesHelper = {
  /** Resolves to whether the user has read the guidelines to the end and agreed to them. */
  async show(): Promise<boolean> {
    const hasAgreed = await dialogStack.open<boolean>(
      (close) => (
        <SafetyGuidelines
          onAgree={() => {
            void find('LocalStorage').setConsentSafetyGuidelines(CONSENT)
            close(true)
          }}
        />
      ),
      { form: 'sheet', canDismiss: 'byBack', label: t('online_safety_guidelines_body') },
    )
    return hasAgreed === true
  },
}

const SafetyGuidelines = observer(function SafetyGuidelines({ onAgree }: { onAgree: () => void }) {
  const panel = useRef<HTMLDivElement>(null)
  const [hasReachedEnd, setHasReachedEnd] = useState(false)
  const [consent, setConsent] = useState(0)

  const look = () => {
    const { scrollTop, clientHeight, scrollHeight } = panel.current!
    setHasReachedEnd(scrollTop + clientHeight >= scrollHeight - CLOSE_ENOUGH)
  }
  // A text too short to scroll counts as read at once.
  useLayoutEffect(look, [])

  return (
    <div ref={panel} className={styles.panel} onScroll={look}>
      <p className={styles.introduction}>{t('online_safety_guidelines_body')}</p>
      {SECTIONS.map((number) => (
        <section key={number}>
          <h3>{t(`online_safety_guidelines_subtitle${number}`)}</h3>
          <p>{t(`online_safety_guidelines_subtitle${number}_body`)}</p>
        </section>
      ))}
      <div className={`${styles.confirmation} ${hasReachedEnd ? '' : styles.faded}`}>
        <CustomRadio
          value={CONSENT}
          groupValue={consent}
          onChange={(value) => hasReachedEnd && setConsent(value)}
        >
          {t('acknowledgement_radio_text')}
        </CustomRadio>
        <CustomButton isWide onClick={() => consent === CONSENT && onAgree()}>
          {t('continue_')}
        </CustomButton>
      </div>
    </div>
  )
})
