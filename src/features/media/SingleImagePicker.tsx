import { alertCircle, cameraOutline, checkmark, imagesOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ClockGuard } from './ClockGuard'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument, useBackButton, usePage } from '@/ui/page/PageContext'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import styles from './SingleImagePicker.module.css'
import { SingleImageController, type SingleImageArguments } from './SingleImageController'

declare module '@/core/routes' {
  interface RouteArguments {
    '/SingleImagePicker': SingleImageArguments
  }
  interface RouteResults {
    /** The callback's result. */
    '/SingleImagePicker': unknown
  }
}

/** The page on which the user takes or chooses one picture and confirms it. */
export const SingleImagePicker = observer(function SingleImagePicker() {
  const { title, callback } = useArgument('/SingleImagePicker')
  const page = usePage()
  const controller = useController(() => new SingleImageController(callback, page))
  const { picture, error } = controller
  const isBusy = controller.viewState === 'busy'
  useBackButton(controller.mayLeave)
  return (
    <ClockGuard>
      <CustomAppBar
        title={title}
        onBack={() => controller.mayLeave() && find('Navigator').back()}
        actions={
          picture && (
            <IconButton
              icon={checkmark}
              label={t('use_picture')}
              onClick={() => controller.use()}
            />
          )
        }
      />
      <IonContent scrollY={false} className="whole">
        <div className={styles.page}>
          <div className={styles.view}>
            {error ? (
              <FileSizeError text={error} />
            ) : picture ? (
              <LoadFileImage file={picture} label={t('nim')} />
            ) : (
              <p>{t('takeimage')}</p>
            )}
          </div>
          <div className={styles.sources}>
            <Button onClick={() => controller.captureImage('gallery')}>
              <Icon icon={imagesOutline} />
              {t('retake')}
            </Button>
            <Button onClick={() => controller.captureImage('camera')}>
              <Icon icon={cameraOutline} />
              {t('upload')}
            </Button>
          </div>
          {isBusy && (
            <div className={styles.busy}>
              <IonSpinner name="lines" aria-label={t('loading')} />
            </div>
          )}
        </div>
      </IonContent>
    </ClockGuard>
  )
})

function FileSizeError({ text }: { text: string }) {
  return (
    <div className={styles.error} role="alert">
      <Icon icon={alertCircle} />
      <p>{text}</p>
    </div>
  )
}
