import { t } from '@/core/texts/translations'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'

/** A picture that lies on the phone, as large as the screen allows. */
export function ImageViewer({ file }: { file: Blob }) {
  return (
    <LoadFileImage
      file={file}
      label={t('nim')}
      style={{ width: '100%', height: '100%', objectFit: 'contain' }}
    />
  )
}
