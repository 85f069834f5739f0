import { IonIcon } from '@ionic/react'
import { playCircle } from 'ionicons/icons'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { coverOf } from '@/features/media/film/coverOf'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import styles from './SharedFileCard.module.css'

interface Props {
  file: File
  /** Among the shared files, from 0. */
  place: number
  onClick: () => unknown
}

/** A small look at a shared picture or film. */
export function SharedFileCard({ file, place, onClick }: Props) {
  const isFilm = file.type.startsWith('video/')
  const [picture, setPicture] = useState(isFilm ? undefined : file)
  useEffect(() => {
    // A film that can't be read shows nothing, and is told of when it is sent.
    if (isFilm) coverOf(file).then(setPicture, () => {})
  }, [file, isFilm])
  return (
    <button
      type="button"
      className={styles.card}
      aria-label={`${t(isFilm ? 'nvm' : 'nim')} ${place + 1}`}
      onClick={() => onClick()}
    >
      {picture && <LoadFileImage file={picture} />}
      {isFilm && <IonIcon icon={playCircle} aria-hidden="true" />}
    </button>
  )
}
