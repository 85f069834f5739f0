import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { layouts, placeIn } from './LayoutCellFormat'
import styles from './QuiroMomentsLayoutPicker.module.css'
import type { QuiroMomentsPostController } from './QuiroMomentsPostController'

const SIDE = 33
const GAP = 3

/** A button with a small drawing for each collage layout. */
export const QuiroMomentsLayoutPicker = observer(function QuiroMomentsLayoutPicker(props: {
  controller: QuiroMomentsPostController
}) {
  const { controller } = props
  return (
    <div className={styles.layouts} role="group" aria-label={t('layout_pick')}>
      {layouts.map((formats, index) => (
        <button
          key={index}
          type="button"
          aria-label={`${t('layout_pick')} ${index + 1}`}
          aria-pressed={index === controller.currentLayoutIndex}
          onClick={() => controller.setCurrentLayoutIndex(index)}
        >
          <svg width={SIDE} height={SIDE} aria-hidden="true">
            {formats.map((format, place) => (
              <rect key={place} rx={2} {...placeIn(SIDE, GAP, format)} />
            ))}
          </svg>
        </button>
      ))}
    </div>
  )
})
