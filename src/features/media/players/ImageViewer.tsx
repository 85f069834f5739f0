import { useEffect, useState } from 'react'
import { t } from '@/core/texts/translations'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { canBeShown } from '../canBeShown'
import styles from './players.module.css'

/** Shows a picture that is stored on the phone, as large as the screen allows. */
export function ImageViewer({ file }: { file: Blob }) {
  const [isGood, setGood] = useState<boolean>()
  useEffect(() => void canBeShown(file).then(setGood), [file])
  if (isGood === undefined) return null
  if (!isGood) return <p className={styles.failed}>{t('invalidfile')}</p>
  return (
    <LoadFileImage
      file={file}
      label={t('nim')}
      style={{ width: '100%', height: '100%', objectFit: 'contain' }}
    />
  )
}
