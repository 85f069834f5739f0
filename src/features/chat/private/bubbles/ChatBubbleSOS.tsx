import { t } from '@/core/texts/translations'
import { MapsLauncherUtil } from '@/platform/device/MapsLauncherUtil'
import { placeInWords, sosPlace, type SosPlace } from '../../messages/sosPlace'
import { BubbleFrame } from '../../open/bubbles/BubbleFrame'
import type { BubbleProps } from '../../open/bubbles/ChatBubble'
import styles from './ChatBubbleSOS.module.css'

/** An SOS, with the place from which it was sent. A tap shows the place on the phone's map. */
export function ChatBubbleSOS(props: BubbleProps) {
  const place = sosPlace(props.message.content)
  return (
    <BubbleFrame {...props} isAtStart className={styles.alarm} onTap={() => launch(place)}>
      <b className={styles.sign}>{t('sos')}</b>
      <span className={styles.place} dir="auto">
        {placeInWords(place) || t('location_unknown')}
      </span>
    </BubbleFrame>
  )
}

function launch({ address, latitude, longitude }: SosPlace): void {
  if (latitude !== undefined && longitude !== undefined)
    MapsLauncherUtil.launchCoordinates(latitude, longitude)
  else if (address) MapsLauncherUtil.launchQuery(address)
}
