import { useBackButton } from '@/ui/page/PageContext'
import { useController } from '@/ui/controllers/useController'
import type { OpenCall } from './OpenCall'

const stay = () => false

/** The call of a page that only its own button takes away. */
export function useOpenCall<C extends OpenCall>(make: () => C): C {
  useBackButton(stay)
  return useController(make)
}
