import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useArgument } from '@/ui/page/PageContext'
import { Congratulation } from '../linking/Congratulation'

declare module '@/core/routes' {
  interface RouteArguments {
    /** Whose device it is now. */
    '/congratsFramePage': string
  }
}

/** A device has been linked. */
export function CongratsFramePage() {
  const name = useArgument('/congratsFramePage')
  return (
    <Congratulation
      text={t('success_bind_frame').replaceAll('{user0}', () => name)}
      onContinue={() => find('Navigator').backFrom('/congratsFramePage')}
    />
  )
}
