import { action, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ImageUtils, type PictureSource } from '@/platform/device/ImageUtils'
import { StateController } from '@/ui/controllers/StateController'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { canBeShown } from './canBeShown'
import { fileSizeError } from './fileSizeError'

export interface SingleImageArguments {
  title: string
  /** Does something with the chosen picture; the page ends with its result. */
  callback: (picture: File) => Promise<unknown>
}

/** One picture on its way from the camera or the gallery to whoever asked for it. */
export class SingleImageController extends StateController {
  @observableRef accessor picture: File | undefined
  @observable accessor error: string | undefined

  constructor(
    private readonly callback: SingleImageArguments['callback'],
    /** The picker's own, which may be covered when the callback ends. */
    private readonly page: object,
  ) {
    super()
  }

  readonly mayLeave = (): boolean => this.viewState !== 'busy'

  async captureImage(source: PictureSource): Promise<void> {
    if (source === 'camera' && !(await find('PermissionHelper').getCameraPermission())) return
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
