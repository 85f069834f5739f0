import { find } from '@/core/registry'
import { inOwnOrder } from '@/core/texts/inOwnOrder'
import { t } from '@/core/texts/translations'
import { Congratulation } from '@/features/linking/Congratulation'
import { useArgument } from '@/ui/page/PageContext'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The child's name. */
    '/congratsScanCreateChildPage': string
  }
}

/** Says that the child's account was created. */
export function CongratsScanCreateChildPage() {
  const name = useArgument('/congratsScanCreateChildPage')
  return (
    <Congratulation
      text={`${inOwnOrder(name)}${t('scan_child_profile_success')}`}
      onContinue={() => find('Navigator').backTo('/landingPage')}
    />
  )
}
