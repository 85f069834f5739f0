import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { MapWidget } from '@/ui/map/MapWidget'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { useLeave } from '@/ui/page/useLeave'
import { Picture } from '@/ui/pictures/Picture'
import { SmartLocationController } from './SmartLocationController'
import styles from './ViewEditAddLocationPage.module.css'

/** Saves a suggested place, or edits a saved one. */
export const ViewEditAddLocationPage = observer(function ViewEditAddLocationPage() {
  const opened = useArgument('/viewEditAddLocationPage')
  const controller = useController(() => new SmartLocationController(opened ?? {}))
  const leave = useLeave(controller)
  const { controllerCategory, controllerLabel, controllerAddress } = controller
  const isNew = opened?.tag === undefined
  return (
    <>
      <CustomAppBar
        title={t(opened ? 'edit_location' : 'add_location')}
        onBack={leave}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.onSave()}>
            {t('save')}
          </CustomButton>
        }
      />
      <div className={styles.page}>
        <div className={styles.map}>
          <MapWidget controller={controller.map} onMapCreated={() => controller.drawMarker()} />
        </div>
        <div className={styles.sheet}>
          <CustomTextField
            controller={controllerCategory}
            prefixImage="label"
            hintText={t('select_category')}
            suffix={<Picture name="arrow-right-1" size={16} />}
            onTap={() => chooseCategory(controller)}
          />
          <CustomTextField
            controller={controllerLabel}
            prefixImage="edit"
            hintText={t('enter_location_label')}
          />
          <CustomTextField
            controller={controllerAddress}
            prefixImage="pin"
            label={t('location_address')}
          />
          {isNew ? (
            <CustomButton isWide onClick={() => controller.onSave()}>
              {t('add_location')}
            </CustomButton>
          ) : (
            <CustomButton isWide look="destructive" onClick={() => controller.deleteLocation()}>
              {t('delete')}
            </CustomButton>
          )}
        </div>
      </div>
    </>
  )
})

async function chooseCategory(controller: SmartLocationController): Promise<void> {
  if (controller.categoryList.length === 0) await controller.getCategoryList()
  if (controller.categoryList.length === 0) return
  const title = t('choose_location_category')
  await dialogStack.open(
    (close) => (
      <div className={styles.categories}>
        <h2>{title}</h2>
        <div>
          {controller.categoryList.map((category) => (
            <button
              key={category.id}
              type="button"
              onClick={() => {
                controller.selectCategory(category)
                close()
              }}
            >
              {category.category}
            </button>
          ))}
        </div>
      </div>
    ),
    { label: title },
  )
}
