import { backspaceOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import { CarouselWithIndicator } from '@/ui/media/CarouselWithIndicator'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { Icon } from '@/ui/pictures/Icon'
import { Picture } from '@/ui/pictures/Picture'
import { TryAgainButton } from '@/ui/states/TryAgainButton'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'
import { AnimatedEmojiTile } from './AnimatedEmojiTile'
import type { Emoji } from './Emoji'
import styles from './EmojiKeyboard.module.css'
import type { EmojiModel } from './EmojiModel'
import { EmojiPages, KNOCK, type EmojiSource } from './EmojiPages'
import type { SendBurst } from './FlyEmojiUtil'

interface Props {
  source: EmojiSource
  /** The other person hasn't replied to the last knock. */
  isKKEmojiDisabled?: boolean
  onEmojiTap: (emoji: Emoji) => unknown
  /** Called when a series of taps on an animated emoji has ended. */
  onEmojiSpam?: SendBurst
  /** Undefined where knocks can't be sent. Then the keyboard doesn't offer them. */
  onSendKK?: () => unknown
  onBackspaceTap?: () => void
}

const TABS_AND_DOTS = 72
const DOTS = 40

/** The keyboard's height on this screen, for pages that reserve its space. */
export const emojiKeyboardHeight = () => pagesHeight() + TABS_AND_DOTS

const pagesHeight = () => (Math.min(innerWidth, 480) * 5) / 9

/** The app's own emoji, shown instead of the phone's keyboard. */
export const EmojiKeyboard = observer(function EmojiKeyboard(props: Props) {
  const [pages] = useState(() => new EmojiPages(props.source, props.onSendKK !== undefined))
  const [height] = useState(emojiKeyboardHeight)
  useEffect(() => void pages.load(), [pages])
  const shown = pages[pages.tab]

  return (
    <div className={styles.keyboard} style={{ height }}>
      {!pages.isLoaded && <ViewStateBusyWidget />}
      {pages.isLoaded && (
        <>
          {shown.length === 0 && (
            <div className={styles.empty}>
              {pages.isMissing ? <TryAgainButton onTryAgain={() => pages.load()} /> : t('no_data')}
            </div>
          )}
          <CarouselWithIndicator
            key={pages.tab}
            height={height}
            sliderHeight={height - DOTS}
            enableScroll={shown.length > 1}
            items={shown.map((page, index) => (
              <EmojiPage key={index} page={page} keyboard={props} pages={pages} />
            ))}
          />
          <div className={styles.tabs} role="tablist">
            {pages.tabs.map((tab) => (
              <button
                key={tab}
                type="button"
                role="tab"
                className="icon-button"
                aria-label={t(`emoji_${tab}`)}
                aria-selected={tab === pages.tab}
                onClick={() => pages.select(tab)}
              >
                <Picture name={tabPictures[tab]} size={28} />
              </button>
            ))}
          </div>
          {props.source === 'shoutout' && (
            <button
              type="button"
              className={`icon-button ${styles.backspace}`}
              aria-label={t('delete')}
              onClick={props.onBackspaceTap}
            >
              <Icon icon={backspaceOutline} className="points-on" />
            </button>
          )}
        </>
      )}
    </div>
  )
})

const tabPictures = {
  recent: 'emoji-recent',
  normal: 'emoji-normal',
  animated: 'emoji-animation',
} as const

interface PageProps {
  page: EmojiModel
  keyboard: Props
  pages: EmojiPages
}

function EmojiPage({ page, keyboard, pages }: PageProps) {
  const { isKKEmojiDisabled, onEmojiTap, onEmojiSpam, onSendKK } = keyboard
  const isKnock = ({ key }: Emoji) => onSendKK !== undefined && key === KNOCK
  const send = async (emoji: Emoji) => {
    haptics.heavy()
    if (isKnock(emoji)) return onSendKK!()
    await onEmojiTap(emoji)
    await pages.countTap()
  }
  return (
    <div className={styles.page}>
      {page.emoji.map((emoji, place) =>
        page.type === 'A' ? (
          <AnimatedEmojiTile key={emoji.id ?? place} emoji={emoji} onEmojiSpam={onEmojiSpam} />
        ) : (
          <button
            key={emoji.id ?? place}
            type="button"
            className={styles.tile}
            aria-label={
              isKnock(emoji) ? t('knock_knock') : `${t('emoji')} ${emoji.seq ?? place + 1}`
            }
            onClick={() => void send(emoji)}
          >
            {isKnock(emoji) && isKKEmojiDisabled ? (
              <Picture name="k2-icon-disabled" />
            ) : (
              <CustomCachedNetworkImage address={emoji.url ?? ''} width={70} height={70} />
            )}
          </button>
        ),
      )}
    </div>
  )
}
