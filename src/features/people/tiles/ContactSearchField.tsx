import { observer } from 'mobx-react-lite'
import { SearchTextField } from '@/ui/form/SearchTextField'
import type { ContactSearch } from '../ContactSearch'
import styles from './ContactSearchField.module.css'

/** The search field above a list of contacts. */
export const ContactSearchField = observer(function ContactSearchField(props: {
  search: ContactSearch
}) {
  const { search } = props
  return (
    <div className={styles.search}>
      <SearchTextField text={search.searchText} onChange={(text) => search.searchContacts(text)} />
    </div>
  )
})
