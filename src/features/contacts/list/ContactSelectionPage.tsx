import { IonContent, IonFooter } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { RefreshableList } from '@/ui/lists/RefreshableList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { ViewStateInfoWidget } from '@/ui/states/ViewStateInfoWidget'
import { FriendsTile } from '../tiles/FriendsTile'
import { ContactSearch } from './ContactSearch'
import { ContactSections } from './ContactSections'
import styles from './ContactSelectionPage.module.css'

/** Who else shall see where a child is. */
export const ContactSelectionPage = observer(function ContactSelectionPage() {
  const contacts = find('ContactListController')
  const { selectedTokens } = contacts
  const sharing = find('LocationSharingController')
  const sections = contacts.locShareContactList(sharing.locShareTokenList)
  const toggle = (token: string, isChosen: boolean) => {
    const others = selectedTokens.filter((one) => one !== token)
    contacts.choose(isChosen ? [...others, token] : others)
  }
  return (
    <>
      <CustomAppBar title={t('choose_contacts')} />
      <ContactSearch />
      <IonContent>
        <RefreshableList controller={contacts}>
          <ContactSections sections={sections}>
            {({ token = '', name, phone, avatar, username }) => (
              <FriendsTile
                name={name}
                subtitle={phone}
                avatar={avatar}
                username={username}
                roundCheck
                isChecked={selectedTokens.includes(token)}
                onChanged={(isChosen) => toggle(token, isChosen)}
              />
            )}
          </ContactSections>
          {sections.length === 0 && (
            <ViewStateInfoWidget message={t(contacts.searchText ? 'nosearchresult' : 'no_data')} />
          )}
        </RefreshableList>
      </IonContent>
      {selectedTokens.length > 0 && (
        <IonFooter className="ion-no-border">
          <div className={styles.bar}>
            <CustomButton isWide onClick={() => sharing.createLocationSharing()}>
              {`${t('choose')} ${selectedTokens.length} ${t('contacts')}`}
            </CustomButton>
          </div>
        </IonFooter>
      )}
    </>
  )
})
