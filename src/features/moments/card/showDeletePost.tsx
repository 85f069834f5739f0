import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { QuiroMomentsPopUp } from './QuiroMomentsPopUp'

/** Deletes a post once the user has confirmed it. */
export const showDeletePost = (post: QuiroMomentsModel): Promise<void> =>
  confirmDeletion(() => find('Posts').onDeletePost(post))

/** Stays open when `remove` resolves to false, so that the user can try again. */
export async function confirmDeletion(remove: () => Promise<boolean>): Promise<void> {
  await dialogStack.open(
    (close) => (
      <QuiroMomentsPopUp
        title={t('delete')}
        message={t('are_you_sure')}
        actionLabel={t('delete')}
        action={async () => {
          if (await remove()) close()
        }}
        onCancel={() => close()}
      />
    ),
    { label: t('delete'), corner: 20 },
  )
}
