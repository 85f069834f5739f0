import { action, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'
import { PrefixCodeSelection } from '@/features/phone-numbers/PrefixCodeSelection'
import { ImageUtils } from '@/platform/device/ImageUtils'
import { LauncherUtils } from '@/platform/device/LauncherUtils'
import { environment } from '@/platform/environment'
import { StateController } from '@/ui/controllers/StateController'
import { SureWrite } from '@/ui/controllers/SureWrite'
import { DialogUtils } from '@/ui/dialogs/DialogUtils'
import { pictureGuide } from '@/ui/dialogs/PictureGuide'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { TextInput } from '@/ui/form/TextInput'
import { imeiIn, isImei } from './imeiIn'
import type { LinkDeviceArguments } from './LinkDeviceArguments'
import { QrScanController } from './QrScanController'

declare module '@/core/registry' {
  interface Registered {
    LinkDeviceController: LinkDeviceController
  }
}

export const upgradeOptions = ['already_upgraded_to_NuboOS', 'process_to_upgrade'] as const
type UpgradeOption = (typeof upgradeOptions)[number]

const deviceModels = ['V5', 'V5P'].map((label, id) => ({ id, label }))

/**
 * Links a watch or a phone to a child. A watch with the old system is registered for the new one
 * instead, with the IMEI from a screenshot. The screenshot itself isn't uploaded.
 */
export class LinkDeviceController extends StateController {
  @observable accessor upgradeOption: UpgradeOption = 'already_upgraded_to_NuboOS'
  @observableRef accessor screenshot: File | undefined
  @observableRef accessor deviceModel: (typeof deviceModels)[number] | undefined
  /** Whether the IMEI is shown in a text field. */
  @observable accessor isEditing = false
  /** The user has confirmed that the IMEI is correct. */
  @observable accessor isConfirmed = false
  readonly imei = new TextInput({
    inputFormatters: [(text) => text.replaceAll(/\D/g, '').slice(0, 15)],
    validator: (text) => (isImei(text) ? undefined : t('imei_has_15_digits')),
  })
  readonly country = new PrefixCodeSelection({ isGuessed: false })
  readonly openPhoneGuideDialogue = pictureGuide({
    title: 'take_a_screenshot',
    height: 280,
    steps: [
      { picture: 'screenshot0', text: 'navigate_to_settings' },
      { picture: 'screenshot1', text: 'click_about_device' },
      { picture: 'screenshot2', text: 'save_it_to_your_phone_album' },
    ],
  })
  private readonly qrScan = new QrScanController()
  private readonly migrating = new SureWrite()

  constructor(private readonly opened: LinkDeviceArguments) {
    super()
  }

  get title(): string {
    return t(this.opened.isWatch ? 'link_zorvan_nubo' : 'link_mobile_phone')
  }

  get desc(): string {
    return t(this.opened.isWatch ? 'link_zorvan_nubo_desc' : 'link_mobile_phone_desc')
  }

  async onScanQrCode(): Promise<void> {
    const { isWatch, token, username = '' } = this.opened
    if (isWatch) await this.qrScan.generateDeviceBindingOtp(token)
    else await find('ProfileController').childQrLogin(username, token)
  }

  @action chooseUpgradeOption(option: UpgradeOption): void {
    this.upgradeOption = option
  }

  /** Opens the maker's app for the watch, which shows the IMEI. */
  openZorvanNuboApp(): void {
    const isOpen = LauncherUtils.launchURL(environment('WATCH_APP_URL'))
    find('Logger').log('info', `The watch's own app ${isOpen ? 'opens' : "can't be opened"}.`)
  }

  async openImagePicker(): Promise<void> {
    const picture = await DialogUtils.showPickerDialog({
      title: t('upload_the_screenshot_image'),
      pick: async (from) => (await ImageUtils.choose(from))[0],
      showCameraOption: false,
    })
    if (picture) await this.getDetectedText(picture as File)
  }

  /** Opens the result page even if no IMEI was found. The user can type it there. */
  async getDetectedText(screenshot: File): Promise<void> {
    this.take(screenshot, await Show.during(() => readImei(screenshot)))
    await find('Navigator').open('/imeiResultPage')
  }

  @action toggleEditing(): void {
    this.isEditing = !this.isEditing || !this.imei.validate()
    if (this.isEditing) this.isConfirmed = false
  }

  async chooseDeviceModel(): Promise<void> {
    const title = t('zorvan_nubo_model')
    const chosen = await DialogUtils.showPicker(title, deviceModels, this.deviceModel)
    if (chosen) this.keepModel(chosen as (typeof deviceModels)[number])
  }

  /** Only complete entries can be confirmed. */
  @action confirm(): void {
    if (!this.imei.validate()) this.isEditing = true
    else if (!this.country.selectedCountry)
      ToastUtils.showToastInfo(t('please_choose_your_country'))
    else if (!this.deviceModel) ToastUtils.showToastInfo(t('please_select_device_model'))
    else {
      this.isConfirmed = !this.isConfirmed
      this.isEditing = false
    }
  }

  async submitImei(): Promise<void> {
    const watch = {
      country: this.country.selectedCountry?.country ?? '',
      imei: this.imei.text,
      model: this.deviceModel?.label ?? '',
    }
    const ask = () => find('WatchControlService').migrateImei(watch)
    const entity = await Show.during(() => this.migrating.send(ask, ask))
    if (!this.checkEntity(entity)) return
    ToastUtils.showToastSuccess(entity.message || t('success'))
    const { token, username } = this.opened
    const child = { token, username }
    await find('Navigator').openOnFirst('/childSucess', { type: 'showImeiMigrateSuccess', child })
  }

  @action private take(screenshot: File, imei: string): void {
    this.screenshot = screenshot
    this.imei.text = imei
    this.imei.error = imei ? undefined : t('imei_not_found')
    this.isEditing = imei === ''
    this.isConfirmed = false
  }

  @action private keepModel(model: (typeof deviceModels)[number]): void {
    this.deviceModel = model
  }
}

/** Loads the text recognition only now: it is large, and few users need it. */
async function readImei(screenshot: File): Promise<string> {
  try {
    const { readLines } = await import('@/platform/text-recognition/readLines')
    return imeiIn(await readLines(screenshot))
  } catch (error) {
    reportError('LinkDeviceController.readImei', error)
    return ''
  }
}
