import { playCircle } from 'ionicons/icons'
import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { canBeShown } from '@/features/media/canBeShown'
import { coverOf } from '@/features/media/film/coverOf'
import { Icon } from '@/ui/pictures/Icon'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import styles from './SharedFileCard.module.css'

interface Props {
  file: File
  /** The index among the shared files. */
  place: number
  onClick: () => unknown
}

/** A small preview of a shared picture or video. */
export function SharedFileCard({ file, place, onClick }: Props) {
  const isFilm = file.type.startsWith('video/')
  const [picture, setPicture] = useState<File>()
  const [isUnreadable, setUnreadable] = useState(false)
  useEffect(() => {
    pictureOf(file, isFilm).then(setPicture, () => setUnreadable(true))
  }, [file, isFilm])
  return (
    <button
      type="button"
      className={styles.card}
      aria-label={`${t(isFilm ? 'nvm' : 'nim')} ${place + 1}`}
      onClick={() => onClick()}
    >
      {picture && <LoadFileImage file={picture} />}
      {isUnreadable && <NotAvailable />}
      {isFilm && !isUnreadable && <Icon icon={playCircle} />}
    </button>
  )
}

async function pictureOf(file: File, isFilm: boolean): Promise<File> {
  if (isFilm) return coverOf(file)
  if (await canBeShown(file)) return file
  throw new Error('This picture can’t be read.')
}
