import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ViewStateWidget } from '@/ui/states/ViewStateWidget'

/** Replaces an empty list of contacts to choose from. */
export function NobodyToChoose({ isSearch = false }: { isSearch?: boolean }) {
  return (
    <ViewStateWidget
      message={t(isSearch ? 'nosearchresult' : 'only_contacts_can_be_chosen')}
      buttonText={t('add_contacts')}
      onPressed={() => find('Navigator').open('/addFriendsPage')}
    />
  )
}
