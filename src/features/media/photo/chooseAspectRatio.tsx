import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { aspectRatios, nameOf, type AspectRatioItem } from './AspectRatioItem'
import styles from './chooseAspectRatio.module.css'

/** Ends with the shape that is tapped, or with nothing. */
export function chooseAspectRatio(chosen: AspectRatioItem): Promise<AspectRatioItem | undefined> {
  return dialogStack.open<AspectRatioItem>(
    (close) => (
      <div className={styles.ratios} role="radiogroup" aria-label={t('crop')}>
        {aspectRatios.map((item) => (
          <button
            key={item.label}
            type="button"
            role="radio"
            aria-checked={item === chosen}
            onClick={() => close(item)}
          >
            {/* Its numbers would change places where people read from the right. */}
            <bdi>{nameOf(item)}</bdi>
          </button>
        ))}
      </div>
    ),
    { form: 'sheet', label: t('crop') },
  )
}
