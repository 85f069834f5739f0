import type { ReactNode } from 'react'
import { HeaderText } from '@/ui/page/HeaderText'
import { Rows } from '@/ui/lists/Rows'
import type { ContactListModel } from '../contactSections'
import type { Relatives } from '../records/Relatives'
import styles from './ContactSections.module.css'

interface Props {
  sections: readonly ContactListModel[]
  /** What a role is called; without it, as the server calls it. */
  labelOf?: (role: string) => string
  /** Draws one contact. */
  children: (contact: Relatives) => ReactNode
}

/** People by what they are to somebody. */
export function ContactSections({ sections, labelOf = (role) => role, children }: Props) {
  return sections.map(({ type, contacts }) => (
    <section key={type ?? ''}>
      <div className={styles.header}>
        <HeaderText>{type ? labelOf(type) : ''}</HeaderText>
      </div>
      <Rows of={contacts} keyOf={({ token }) => token}>
        {children}
      </Rows>
    </section>
  ))
}
