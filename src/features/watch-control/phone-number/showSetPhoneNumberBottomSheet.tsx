import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetHeader } from '@/ui/dialogs/SheetHeader'
import { ChildPhoneField } from './ChildPhoneField'
import styles from './setPhone.module.css'
import type { SetPhoneArguments } from './SetPhoneArguments'
import { SetPhoneBottomController } from './SetPhoneBottomController'

/** Asks for the phone number of a child's watch or phone. Resolves to whether it was saved. */
export async function showSetPhoneNumberBottomSheet(device: SetPhoneArguments): Promise<boolean> {
  const controller = new SetPhoneBottomController(device)
  for (;;) {
    const end = await openSheet(controller)
    if (end !== 'country') return end === 'saved'
    // The sheet would cover the page with the countries, so it closes and opens again afterwards.
    await controller.country.chooseCountry()
  }
}

function openSheet(controller: SetPhoneBottomController): Promise<'saved' | 'country' | undefined> {
  return dialogStack.open<'saved' | 'country'>(
    (close) => {
      const save = async () => {
        if (await controller.addPhoneNumber()) close('saved')
      }
      return (
        <>
          <SheetHeader
            title={t('phone_number')}
            done={t('save')}
            onCancel={() => close()}
            onDone={save}
          />
          <div className={styles.field}>
            <ChildPhoneField
              controller={controller}
              autoFocus
              onChooseCountry={() => close('country')}
              onDone={save}
            />
          </div>
        </>
      )
    },
    { form: 'sheet', label: t('phone_number') },
  )
}
