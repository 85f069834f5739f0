import { checkmark, close } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { Icon } from '@/ui/pictures/Icon'
import { colourCodeOf, swatches } from './colourCode'
import styles from './ColourPicker.module.css'

interface Props {
  current: string
  onChoose: (colour: string) => void
  onClose: () => void
}

/** Stays open after a choice, so that the user can try several colours. */
export function ColourPicker({ current, onChoose, onClose }: Props) {
  // Stored colours also contain the opacity.
  const chosen = swatches.find((colour) => colourCodeOf(colour) === colourCodeOf(current))
  return (
    <section className={styles.card} aria-label={t('color_picker')}>
      <header>
        <h2>{t('color_picker')}</h2>
        <button type="button" className="icon-button" aria-label={t('close')} onClick={onClose}>
          <Icon icon={close} />
        </button>
      </header>
      <div className={styles.colours} role="radiogroup">
        {swatches.map((colour) => (
          <button
            key={colour}
            type="button"
            role="radio"
            aria-checked={colour === chosen}
            aria-label={colour}
            style={{ background: colour }}
            onClick={() => onChoose(colour)}
          >
            {colour === chosen && <Icon icon={checkmark} />}
          </button>
        ))}
      </div>
    </section>
  )
}
