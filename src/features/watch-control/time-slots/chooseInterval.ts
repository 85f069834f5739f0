import { t } from '@/core/texts/translations'
import { DialogUtils } from '@/ui/dialogs/DialogUtils'

const options = Array.from({ length: 12 }, (_, place) => {
  const minutes = 5 * (place + 1)
  return { id: minutes, label: String(minutes) }
})

/** Resolves to the minutes between two positions, or undefined if the user cancels. */
export async function chooseInterval(current?: number): Promise<number | undefined> {
  const chosen = await DialogUtils.showPicker(
    t('interval'),
    options,
    options.find(({ id }) => id === current),
  )
  return chosen?.id
}
