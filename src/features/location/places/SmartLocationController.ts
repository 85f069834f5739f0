import { action, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import type { Answer } from '@/platform/http/BaseService'
import type { LatLng } from '@/platform/map/LatLng'
import { StateController } from '@/ui/controllers/StateController'
import { has, lookFor, lookWhetherGone, SureWrite } from '@/ui/controllers/SureWrite'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { mayDiscardTexts } from '@/ui/dialogs/mayDiscard'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { areValid, TextInput } from '@/ui/form/TextInput'
import { MapController } from '@/ui/map/MapController'
import { drawingMarker } from '@/ui/map/markerImages'
import type { GeoLocationCategoryModel } from '../records/GeoLocationCategoryModel'
import type { GeoLocationTaggingModel } from '../records/GeoLocationTaggingModel'
import { categoryOf } from '../SmartLocationCategoryEnum'
import {
  macAddressesOf,
  positionToEdit,
  type AddLocationPageArguments,
} from './AddLocationPageArguments'
import { placeDrawing } from './placeDrawing'

const MARKER = 'location'

/** The form to save, edit or delete a place. Moving the map doesn't change its position. */
export class SmartLocationController extends StateController {
  readonly map = new MapController()
  readonly controllerCategory: TextInput
  readonly controllerLabel: TextInput
  readonly controllerAddress: TextInput
  @observableRef accessor categoryList: readonly GeoLocationCategoryModel[] = []
  @observableRef private accessor selectedCategory: GeoLocationCategoryModel | undefined = undefined

  private readonly position: LatLng
  private readonly saving = new SureWrite<GeoLocationTaggingModel>()
  private readonly deleting = new SureWrite()

  constructor(readonly opened: AddLocationPageArguments) {
    super()
    const { tag, frequentLocation } = opened
    this.position = positionToEdit(opened)
    this.map.startAt(this.position)
    const field = (text = '') => new TextInput({ text, checkEmpty: true, filter: false })
    this.controllerCategory = field(tag?.geocategory.category)
    this.controllerLabel = field(tag?.locationlabel)
    this.controllerAddress = field(tag?.address ?? frequentLocation?.address)
  }

  override onInit(): void {
    super.onInit()
    void this.getCategoryList()
  }

  /** Called again if the user opens the list and the categories are still missing. */
  async getCategoryList(): Promise<void> {
    const entity = await find('GeoLocationService').getGeolocationCategory()
    if (this.checkEntity(entity)) this.keepCategories(entity.dataList)
  }

  @action selectCategory(category: GeoLocationCategoryModel): void {
    this.selectedCategory = category
    this.controllerCategory.change(category.category ?? '')
    this.drawMarker()
  }

  /** Asks before changes are discarded. */
  mayLeave(): Promise<boolean> {
    return mayDiscardTexts(...this.fields)
  }

  drawMarker(): void {
    const icon = drawingMarker(placeDrawing(this.categoryId))
    this.map.addCustomMarker(true, this.position, MARKER, { icon })
  }

  async onSave(): Promise<void> {
    const { tag, frequentLocation } = this.opened
    if (!areValid(...this.fields)) return
    if (!tag && !frequentLocation) return ToastUtils.showToastAlert(t('error'))
    const place = {
      categoryid: this.categoryId,
      usertoken: find('Session').accessToken,
      locationlabel: this.controllerLabel.text,
      address: this.controllerAddress.text,
      ...this.position,
      isviewable: this.isViewable,
      macaddress: macAddressesOf(this.opened),
    }
    const { categoryid, locationlabel, address, isviewable } = place
    const isIt = has({ categoryid, locationlabel, address, isviewable })
    const service = find('GeoLocationService')
    await this.finish(() =>
      this.saving.make(
        (made = tag) =>
          made
            ? service.updateGeolocationTagging(made.id, place)
            : service.createGeolocationTagging(place),
        () => lookFor(service.getGeolocationTagging(place.usertoken), isIt),
      ),
    )
  }

  async deleteLocation(): Promise<void> {
    const { tag } = this.opened
    const isSure = await showDualButtonDialog({
      title: t('delete_location'),
      message: t('delete_location_confirmation'),
      isGrave: true,
    })
    if (!tag || !isSure) return
    const service = find('GeoLocationService')
    const read = () => service.getGeolocationTagging(find('Session').accessToken)
    await this.finish(() =>
      this.deleting.ensure(
        () => service.deleteGeolocationTagging(tag.id),
        () => lookWhetherGone(read(), ({ id }) => id === tag.id),
      ),
    )
  }

  private get fields(): TextInput[] {
    return [this.controllerCategory, this.controllerLabel, this.controllerAddress]
  }

  private get categoryId(): number {
    return this.selectedCategory?.id ?? this.opened.tag?.categoryid ?? 0
  }

  /** Homes are hidden from the family until the user shares them. All other places are shared. */
  private get isViewable(): boolean {
    const { tag } = this.opened
    if (tag && categoryOf(tag.categoryid) === 'home') return tag.isviewable
    return categoryOf(this.categoryId) !== 'home'
  }

  /** After a refusal the page stays open and shows the reason. */
  private async finish(call: () => Answer): Promise<void> {
    const entity = await Show.during(call)
    if (entity.success || !entity.isAnswer) void find('MySmartLocationController').reload()
    if (!this.checkEntity(entity)) return
    await find('Navigator').backFrom('/viewEditAddLocationPage')
  }

  @action private keepCategories(categories: readonly GeoLocationCategoryModel[]): void {
    this.categoryList = categories
  }
}
