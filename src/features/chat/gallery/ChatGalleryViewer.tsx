import { close, downloadOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { MessageType, type ChatMessage } from '@/platform/messages/ChatMessage'
import { useController } from '@/ui/controllers/useController'
import { FloatingButton } from '@/ui/media/FloatingButton'
import { FullScreenPages } from '@/ui/media/FullScreenPages'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import type { OpenChat } from '../open/OpenChat'
import { MemberAvatar } from '../people/MemberAvatar'
import { ChatGalleryController } from './ChatGalleryController'
import styles from './ChatGalleryViewer.module.css'
import { GalleryItem } from './GalleryItem'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The picture or video that is shown first, and its chat. */
    '/ChatGalleryViewer': { chat: OpenChat; message: ChatMessage }
  }
}

/** All pictures and videos of a chat, one on each page. */
export const ChatGalleryViewer = observer(function ChatGalleryViewer() {
  const { chat, message } = useArgument('/ChatGalleryViewer')
  const gallery = useController(() => new ChatGalleryController(chat, message))
  const { media, index, shown, isOverlayVisible } = gallery
  const leave = () => void find('Navigator').backFrom('/ChatGalleryViewer')
  const overlay = isOverlayVisible ? '' : styles.hidden
  const isFilm = shown?.type === MessageType.video
  return (
    <div className={styles.gallery}>
      <div
        className={styles.pages}
        onPointerDownCapture={({ isPrimary }) => isPrimary && gallery.onTap()}
      >
        <FullScreenPages
          initialIndex={index}
          onChange={(next) => gallery.onPageChange(next)}
          onClose={leave}
          isTouchedItself={isFilm}
          pages={media.map((one, place) =>
            Math.abs(place - index) > 1 ? null : (
              <GalleryItem
                key={one.docId}
                message={one}
                isGone={gallery.isGone(one)}
                isShown={place === index}
              />
            ),
          )}
        />
      </div>
      <header className={`${styles.header} ${overlay}`}>
        <MemberAvatar member={gallery.senderUserModel} radius={20} />
        <div className={styles.sender}>
          <bdi className={styles.name}>{gallery.senderUserModel.nickname}</bdi>
          <span className={styles.time}>{gallery.getSendDate()}</span>
        </div>
        <IconButton icon={close} label={t('close')} onClick={leave} />
      </header>
      <FloatingButton
        className={`${styles.download} ${isFilm ? styles.aboveControls : ''} ${overlay}`}
        icon={downloadOutline}
        label={t('download')}
        onClick={() => gallery.save()}
      />
    </div>
  )
})
