import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { QuiroMomentsPopUp } from './QuiroMomentsPopUp'

/** Deletes a post once the user has confirmed it. What fails can be tried again. */
export async function showDeletePost(post: QuiroMomentsModel): Promise<void> {
  await dialogStack.open(
    (close) => (
      <QuiroMomentsPopUp
        title={t('delete')}
        message={t('are_you_sure')}
        actionLabel={t('delete')}
        action={async () => {
          if (await find('Posts').onDeletePost(post)) close()
        }}
        onCancel={() => close()}
      />
    ),
    { label: t('delete'), corner: 20 },
  )
}
