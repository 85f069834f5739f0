import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useArgument } from '@/ui/page/PageContext'
import { Congratulation } from '../linking/Congratulation'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The child's name. */
    '/congratsScanCreateChildPage': string
  }
}

/** The child has an account now. */
export function CongratsScanCreateChildPage() {
  const name = useArgument('/congratsScanCreateChildPage')
  return (
    <Congratulation
      // A name keeps its order also among letters that run the other way.
      text={`\u2068${name}\u2069${t('scan_child_profile_success')}`}
      onContinue={() => find('Navigator').backTo('/landingPage')}
    />
  )
}
