import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import type { PickedPicture } from './PickedPicture'
import styles from './ProfilePicture.module.css'

interface Props {
  /** The current picture. */
  avatar?: string
  picked: PickedPicture
  /** For a new profile: shows a camera until a picture is chosen. */
  isNew?: boolean
}

/** The picture of a profile. A tap changes it. */
export const ProfilePicture = observer(function ProfilePicture({ avatar, picked, isNew }: Props) {
  return (
    <Button
      className={styles.picture}
      aria-label={t('choose_profile_picture')}
      onClick={() => picked.choose()}
    >
      <CustomAvatar size={80} avatar={avatar} file={picked.file} hasCamera={isNew} />
      {!isNew && <Picture name="camera-icon" size={25} className={styles.camera} />}
    </Button>
  )
})
