import { accountScope } from './accountScope'
import { endInstance, provide, type Registered } from './registry'

/** Like `provide`, for what must not outlive the signed-in account. */
export function provideForAccount<N extends keyof Registered>(
  name: N,
  make: () => Registered[N],
): void {
  provide(name, make)
  accountScope.hold(() => endInstance(name))
}
