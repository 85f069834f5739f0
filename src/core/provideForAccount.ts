import { accountScope } from './accountScope'
import { provide, retireInstance, type Registered } from './registry'

/** Like `provide`, for what must not outlive the account. */
export function provideForAccount<N extends keyof Registered>(
  name: N,
  make: () => Registered[N],
): void {
  provide(name, make)
  accountScope.hold(() => retireInstance(name))
}
