import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { OutsidePageView } from './OutsidePageView'
import { SingPassVerificationController } from './SingPassVerificationController'

declare module '@/core/routes' {
  interface RouteResults {
    '/singPassVerificationScreen': true
  }
}

/** Shows the identity service's page, where users prove who they are. */
export const SingPassVerificationScreen = observer(function SingPassVerificationScreen() {
  const controller = useController(() => new SingPassVerificationController())
  return (
    <>
      <CustomAppBar title={t('singpass_verification')} />
      {!controller.isVerifying && (
        <OutsidePageView page={controller.webViewController} progress={controller.progress} />
      )}
    </>
  )
})
