import {
  arrowUndoOutline,
  checkmark,
  close,
  cropOutline,
  imagesOutline,
  refreshOutline,
} from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { Button } from '@/ui/form/Button'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { IconButton } from '@/ui/page/IconButton'
import { Icon } from '@/ui/pictures/Icon'
import { mirror, turnLeft } from '@/ui/pictures/ownIcons'
import { chooseAspectRatio } from './chooseAspectRatio'
import styles from './PhotoEditor.module.css'
import { PhotoEditorController } from './PhotoEditorController'

interface Props {
  file: File
  onClose: () => unknown
  onDone: (edited: File) => unknown
}

/** Lets the user crop, mirror and turn a photo before it is sent. */
export const PhotoEditor = observer(function PhotoEditor({ file, onClose, onDone }: Props) {
  const controller = useController(() => new PhotoEditorController(file, onDone))
  const { state } = controller
  const crop = async () => {
    const shape = await chooseAspectRatio(controller.shape)
    if (shape) controller.choose(shape)
  }
  return (
    <div className={styles.editor}>
      <header className={styles.header}>
        <IconButton icon={close} label={t('close')} onClick={() => onClose()} />
        {state === 'shown' && (
          <IconButton icon={checkmark} label={t('use_picture')} onClick={() => controller.done()} />
        )}
      </header>
      <div className={styles.view}>
        {state === 'unreadable' ? (
          <Button
            className={styles.another}
            aria-label={t('choose_from_gallery')}
            onClick={() => controller.chooseAnother()}
          >
            <Icon icon={imagesOutline} />
          </Button>
        ) : (
          <div ref={controller.layInto} className={styles.room} hidden={state === 'loading'} />
        )}
        {state === 'loading' && <IonSpinner name="lines" aria-label={t('loading')} />}
      </div>
      <footer className={styles.tools} inert={state !== 'shown'}>
        <Tool icon={cropOutline} name={t('crop')} onClick={crop} />
        <Tool icon={mirror} name={t('flip')} onClick={() => controller.flip()} />
        <Tool icon={turnLeft} name={t('rotate_left')} onClick={() => controller.turn('left')} />
        <Tool
          icon={refreshOutline}
          name={t('rotate_right')}
          onClick={() => controller.turn('right')}
        />
        <Tool icon={arrowUndoOutline} name={t('reset')} onClick={() => controller.reset()} />
      </footer>
    </div>
  )
})

function Tool({ icon, name, onClick }: { icon: string; name: string; onClick: () => unknown }) {
  return (
    <Button className={styles.tool} onClick={() => onClick()}>
      <Icon icon={icon} />
      {name}
    </Button>
  )
}
