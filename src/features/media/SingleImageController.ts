import { action, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ImageUtils, type PictureSource } from '@/platform/device/ImageUtils'
import { StateController } from '@/ui/controllers/StateController'
import { mayTakePhoto } from '@/ui/dialogs/mayTakePhoto'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { canBeShown } from './canBeShown'
import { fileSizeError } from './fileSizeError'

export interface SingleImageArguments {
  title: string
  /** Uses the chosen picture. The page closes with its result. */
  callback: (picture: File) => Promise<unknown>
}

/** Lets the user take or choose one picture, and passes it to the page's callback. */
export class SingleImageController extends StateController {
  @observableRef accessor picture: File | undefined
  @observable accessor error: string | undefined

  constructor(
    private readonly callback: SingleImageArguments['callback'],
    /** The picker's page, which may be covered when the callback resolves. */
    private readonly page: object,
  ) {
    super()
  }

  readonly mayLeave = (): boolean => this.viewState !== 'busy'

  async captureImage(source: PictureSource): Promise<void> {
    if (source === 'camera' && !(await mayTakePhoto())) return
    const [picture] = await ImageUtils.choose(source)
    if (!picture) return
    if (fileSizeError(picture) || (await canBeShown(picture))) this.keep(picture)
    else ToastUtils.showToastWarning(t('invalidfile'))
  }

  async use(): Promise<void> {
    if (!this.picture || !this.mayLeave()) return
    this.setBusy(true)
    try {
      const result = await this.callback(this.picture)
      await find('Navigator').withdraw(this.page, result)
    } finally {
      this.setBusy(false)
    }
  }

  @action private keep(picture: File): void {
    this.error = fileSizeError(picture)
    this.picture = this.error ? undefined : picture
  }
}
