import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { wait } from '@/core/wait'
import { StateController } from '@/ui/controllers/StateController'
import { Show } from '@/ui/dialogs/Show'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The scanned description of the child's phone, with the child's user name and token. */
    '/confirmLoginPage': Record<string, string>
  }
}

/** ms that the phone gets to sign in. Only then is it linked to the child. */
const TIME_TO_SIGN_IN = 1000

/** Signs a child in on the phone whose code a parent has scanned. */
export class ConfirmLoginController extends StateController {
  constructor(private readonly code: Record<string, string>) {
    super()
  }

  get displayDesc(): string {
    const { username = '', model } = this.code
    return model ? t('phone_of_child', { '@name': username, '@model': model }) : username
  }

  async confirmSignIn(): Promise<void> {
    const isLetIn = await Show.during(async () => {
      const entity = await find('AuthenticateService').childQrLogin(this.code)
      if (!this.checkEntity(entity)) return false
      await wait(TIME_TO_SIGN_IN)
      await find('ChildListController').reload()
      return true
    })
    if (!isLetIn) return
    const { token = '', imei = '', model, username } = this.code
    await find('Navigator').replace('/bindSuccessPage', {
      token,
      imei,
      model,
      username,
      isWatch: false,
    })
  }
}
