import { t } from '@/core/texts/translations'
import type { PictureSource } from '@/platform/device/ImageUtils'
import { dialogStack } from './dialogStack'
import styles from './Dialog.module.css'
import { mayTakePhoto } from './mayTakePhoto'
import { SheetRow } from './SheetRow'
import { ToastUtils } from './ToastUtils'

interface Options {
  /** What the picture is for. */
  title?: string
  /** Takes or picks the picture. The sheet stays open if it returns none. */
  pick: (source: PictureSource) => Promise<Blob | undefined>
  showCameraOption?: boolean
}

/** Lets the user take or pick a picture, and resolves to it. */
export function showPickerDialog({
  title = t('choose_profile_picture'),
  pick,
  showCameraOption = true,
}: Options): Promise<Blob | undefined> {
  return dialogStack.open<Blob>(
    (close) => {
      const pickFrom = async (source: PictureSource) => {
        if (source === 'camera' && !(await mayTakePhoto())) return
        try {
          const picture = await pick(source)
          if (picture) close(picture)
        } catch {
          // A file's extension doesn't prove its content.
          ToastUtils.showToastWarning(t('invalidfile'))
        }
      }
      return (
        <div className={styles.centred}>
          <h2>{title}</h2>
          <div className={styles.below}>
            {showCameraOption && (
              <SheetRow icon="camera" onClick={() => pickFrom('camera')}>
                {t('take_from_camera')}
              </SheetRow>
            )}
            <SheetRow icon="photo" onClick={() => pickFrom('gallery')}>
              {t('choose_from_gallery')}
            </SheetRow>
          </div>
        </div>
      )
    },
    { form: 'sheet', label: title, corner: 10 },
  )
}
