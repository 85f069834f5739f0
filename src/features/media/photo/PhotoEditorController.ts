import { action, observable, observableRef } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'
import { ImageUtils } from '@/platform/device/ImageUtils'
import { StateController } from '@/ui/controllers/StateController'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { ImageSaver } from '../ImageSaver'
import { free, turned, type AspectRatioItem } from './AspectRatioItem'
import { Cropping } from './Cropping'

/** The state of the photo editor. */
export class PhotoEditorController extends StateController {
  @observableRef accessor photo: File
  @observableRef accessor shape: AspectRatioItem = free
  @observable accessor state: 'loading' | 'shown' | 'unreadable' = 'loading'
  private cropping?: Cropping

  constructor(
    photo: File,
    private readonly onDone: (edited: File) => unknown,
  ) {
    super()
    this.photo = photo
  }

  /** A ref callback that puts the photo on the page. Returns the clean-up. */
  readonly layInto = (room: HTMLDivElement): (() => void) => {
    const cropping = new Cropping(room, this.photo, t('nim'))
    this.cropping = cropping
    // Ignores a photo that has been replaced meanwhile.
    const tell = (state: 'shown' | 'unreadable') => this.cropping === cropping && this.show(state)
    cropping.ready.then(
      () => tell('shown'),
      () => tell('unreadable'),
    )
    return () => {
      cropping.end()
      if (this.cropping === cropping) this.cropping = undefined
    }
  }

  async chooseAnother(): Promise<void> {
    const [photo] = await ImageUtils.choose('gallery')
    if (photo) this.begin(photo)
  }

  @action turn(way: 'left' | 'right'): void {
    this.shape = turned(this.shape)
    this.cropping?.turn(way)
  }

  flip(): void {
    this.cropping?.turn('flip')
  }

  @action reset(): void {
    this.shape = free
    this.cropping?.reset()
  }

  @action choose(shape: AspectRatioItem): void {
    this.shape = shape
    this.cropping?.shape(shape.ratio === 0 ? this.cropping.ratio : shape.ratio)
  }

  /**
   * Passes on the edited photo, and saves a copy to the phone's gallery if possible. After a failure
   * the page stays open, so that the user can try again.
   */
  async done(): Promise<void> {
    await Show.during(async () => {
      try {
        const start = performance.now()
        const edited = await this.cropping!.save()
        const time = Math.round(performance.now() - start)
        find('Logger').log('info', `The photo was edited in ${time} ms.`)
        inBackground('PhotoEditorController.keep', ImageSaver.save(edited))
        await this.onDone(new File([edited], `${Date.now()}.jpg`, { type: edited.type }))
      } catch (error) {
        reportError('PhotoEditorController.save', error)
        ToastUtils.showToastAlert(t('trylater'))
      }
    })
  }

  @action private begin(photo: File): void {
    this.state = 'loading'
    this.shape = free
    this.photo = photo
  }

  @action private show(state: 'shown' | 'unreadable'): void {
    this.state = state
  }
}
