import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useArgument } from '@/ui/page/PageContext'
import { Congratulation } from './Congratulation'

declare module '@/core/routes' {
  interface RouteArguments {
    /** Name of the device's new owner. */
    '/congratsFramePage': string
  }
}

/** Says that a device was linked. */
export function CongratsFramePage() {
  const name = useArgument('/congratsFramePage')
  return (
    <Congratulation
      text={t('success_bind_frame').replaceAll('{user0}', () => name)}
      onContinue={() => find('Navigator').backFrom('/congratsFramePage')}
    />
  )
}
