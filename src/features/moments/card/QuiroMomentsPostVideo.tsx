import { play, volumeHigh, volumeMute } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useCallback, useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { FloatingButton } from '@/ui/media/FloatingButton'
import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { FilmInSight } from '../films/FilmInSight'
import { FilmScreen } from '../films/FilmScreen'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { FadingAnimationPlaceholder } from './FadingAnimationPlaceholder'
import styles from './QuiroMomentsPostVideo.module.css'

interface Props {
  post: Pick<QuiroMomentsModel, 'postitem' | 'name' | 'username' | 'avatar'>
}

/** A post's video. Its preview picture is shown until it has loaded. */
export const QuiroMomentsPostVideo = observer(function QuiroMomentsPostVideo({ post }: Props) {
  const { postitem: [item] = [], name = '', username = '', avatar = '' } = post
  const { itemurl: videoLink = '', itemthumbnail = '' } = item ?? {}
  const film = find('Films').get(videoLink)
  const [sight] = useState(() => new FilmInSight(film))
  const follow = useCallback((card: HTMLDivElement) => sight.follow(card), [sight])
  const open = () => {
    film.pause()
    return find('Navigator').open('/fullscreenvideoquiromoment', {
      fullname: name,
      userName: username,
      avatar,
      videoLink,
    })
  }
  const isSilent = film.volume === 0
  return (
    <div ref={follow} className={styles.card}>
      <Button className={styles.film} aria-label={t('nvm')} onClick={open}>
        <CustomCachedNetworkImage
          address={itemthumbnail}
          placeholder={<FadingAnimationPlaceholder />}
        />
        <FilmScreen film={film} className={`${styles.screen} ${film.isReady ? '' : styles.away}`} />
      </Button>
      {film.isWanted && !film.isReady && (
        <IonSpinner name="lines" className={styles.loading} aria-label={t('loading')} />
      )}
      <FloatingButton
        className={`${styles.play} ${film.isWanted ? styles.hidden : ''}`}
        icon={play}
        label={t('play')}
        onClick={() => {
          film.play()
          return find('Films').prepare(film)
        }}
      />
      {film.isReady && (
        <FloatingButton
          className={styles.sound}
          icon={isSilent ? volumeMute : volumeHigh}
          label={t(isSilent ? 'unmutenotifications' : 'mutenotifications')}
          onClick={() => film.setVolume(isSilent ? 1 : 0)}
        />
      )}
    </div>
  )
})
