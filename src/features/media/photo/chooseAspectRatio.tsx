import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { aspectRatios, nameOf, type AspectRatioItem } from './AspectRatioItem'
import styles from './chooseAspectRatio.module.css'

/** Resolves to the chosen shape, or to undefined. */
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
            {/* Without `bdi`, the two numbers would swap places in right-to-left languages. */}
            <bdi>{nameOf(item)}</bdi>
          </button>
        ))}
      </div>
    ),
    { form: 'sheet', label: t('crop') },
  )
}
