import { useState } from 'react'
import type { TextKey } from '@/core/texts/TextKey'
import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { PageView } from '../lists/PageView'
import { Drawing } from '../pictures/Drawing'
import type { DrawingName } from '../pictures/drawings'
import { dialogStack } from './dialogStack'
import styles from './PictureGuide.module.css'

interface GuideStep {
  picture: DrawingName
  text: TextKey
}

interface Guide {
  title: TextKey
  steps: readonly GuideStep[]
  /** The height of the pictures. */
  height: number
}

/** Returns a function that shows the guide. It reopens at the step that was shown last. */
export function pictureGuide(guide: Guide): () => Promise<void> {
  let lastPage = 0
  return () =>
    dialogStack.open(
      (close) => (
        <PictureGuide
          {...guide}
          firstPage={lastPage}
          onTurn={(page) => (lastPage = page)}
          onClose={() => close()}
        />
      ),
      { label: t(guide.title), corner: 10 },
    )
}

interface Props extends Guide {
  firstPage: number
  onTurn: (page: number) => void
  onClose: () => void
}

function PictureGuide({ title, steps, height, firstPage, onTurn, onClose }: Props) {
  const [page, setPage] = useState(firstPage)
  const turnTo = (next: number) => {
    onTurn(next)
    setPage(next)
  }
  return (
    <div className={styles.guide}>
      <h2>{t(title)}</h2>
      <div style={{ height }}>
        <PageView
          pages={steps.map(({ picture }) => (
            <Drawing key={picture} name={picture} className={styles.picture} style={{ height }} />
          ))}
          index={page}
          onChange={turnTo}
          isEndless
        />
      </div>
      <div className={styles.dots}>
        {steps.map(({ text }, index) => (
          <button
            key={text}
            type="button"
            aria-label={t(text)}
            aria-current={index === page && 'step'}
            onClick={() => turnTo(index)}
          />
        ))}
      </div>
      <p aria-live="polite">{t(steps[page]!.text)}</p>
      <CustomButton look="quiet" onClick={onClose}>
        {t('got_it')}
      </CustomButton>
    </div>
  )
}
