import { action, observableRef } from 'mobx'
import { ImageUtils } from '@/platform/device/ImageUtils'
import { DialogUtils } from '@/ui/dialogs/DialogUtils'

/** A new profile picture that isn't saved yet. */
export class PickedPicture {
  @observableRef accessor file: File | undefined = undefined

  async choose(): Promise<void> {
    const picture = await DialogUtils.showPickerDialog({
      pick: (from) => ImageUtils.pickImage(from),
    })
    if (picture) this.keep(picture as File)
  }

  @action private keep(picture: File): void {
    this.file = picture
  }
}
