import { useBackButton } from '@/ui/page/PageContext'
import { useController } from '@/ui/controllers/useController'
import type { OpenCall } from './OpenCall'

const stay = () => false

/** The call of a page that ignores the phone's back button. */
export function useOpenCall<C extends OpenCall>(make: () => C): C {
  useBackButton(stay)
  return useController(make)
}
