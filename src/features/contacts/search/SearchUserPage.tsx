import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { Show } from '@/ui/dialogs/Show'
import { CustomButton } from '@/ui/form/CustomButton'
import { SearchTextField } from '@/ui/form/SearchTextField'
import { IonContent } from '@/ui/ionic/IonContent'
import { Rows } from '@/ui/lists/Rows'
import { useArgument } from '@/ui/page/PageContext'
import { ViewByState } from '@/ui/states/ViewByState'
import { ViewStateInfoWidget } from '@/ui/states/ViewStateInfoWidget'
import { FoundUser } from './FoundUser'
import { SearchUserController } from './SearchUserController'
import styles from './SearchUserPage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The token of the child for whom a parent searches. */
    '/searchUserPage': string | undefined
  }
}

/** Finds users by name or number, without the address book. */
export const SearchUserPage = observer(function SearchUserPage() {
  const token = useArgument('/searchUserPage')
  const controller = useController(() => new SearchUserController(token))
  const search = () => Show.during(() => controller.reload())
  const nobody = controller.searched ? 'no_user_found' : 'search_by_username_mobile'
  return (
    <>
      <header className={styles.bar}>
        <SearchTextField
          text={controller.searchText}
          onChange={(text) => controller.change(text)}
          onSearch={search}
        />
        <CustomButton look="flat" isSmall onClick={search}>
          {t('search')}
        </CustomButton>
        <CustomButton look="plain" isSmall onClick={() => find('Navigator').back()}>
          {t('cancel')}
        </CustomButton>
      </header>
      <IonContent>
        <ViewByState
          controller={controller}
          viewEmpty={<ViewStateInfoWidget message={t(nobody)} />}
        >
          {() => (
            <Rows of={controller.list} keyOf={(user) => user.token}>
              {(user) => <FoundUser user={user} childToken={token} />}
            </Rows>
          )}
        </ViewByState>
      </IonContent>
    </>
  )
})
