import type { Relatives } from './records/Relatives'

/** One section of the contact list: the contacts with the same role. */
export interface ContactListModel {
  /** The role's id, or 0 if the section's first contact has none. */
  id: number
  type?: string
  contacts: Relatives[]
}

/** Groups contacts by role, the closest role first. */
export function contactSections(contacts: readonly Relatives[]): ContactListModel[] {
  const sections = new Map<string | undefined, ContactListModel>()
  for (const contact of contacts) {
    const { role, roleID = 0 } = contact
    const section = sections.get(role)
    if (section) section.contacts.push(contact)
    else sections.set(role, { id: roleID, type: role, contacts: [contact] })
  }
  return [...sections.values()].sort((one, other) => one.id - other.id)
}
