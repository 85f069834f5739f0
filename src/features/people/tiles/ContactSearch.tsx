import { observer } from 'mobx-react-lite'
import { useLayoutEffect } from 'react'
import { find } from '@/core/registry'
import { SearchTextField } from '@/ui/form/SearchTextField'
import styles from './ContactSearch.module.css'

/** The search field above a list of contacts. Opening it clears the last search and selection. */
export const ContactSearch = observer(function ContactSearch() {
  const contacts = find('ContactListController')
  useLayoutEffect(() => contacts.beginAnew(), [contacts])
  return (
    <div className={styles.search}>
      <SearchTextField
        text={contacts.searchText}
        onChange={(text) => contacts.searchContacts(text)}
      />
    </div>
  )
})
