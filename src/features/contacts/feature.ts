import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { ContactListController } from './ContactListController'
import { ContactService } from './ContactService'
import { FamilyListController } from './family/FamilyListController'
import { RelationService } from './RelationService'
import { RoleListController } from './RoleListController'

export function provideContacts(): void {
  provide('ContactService', () => new ContactService())
  provide('RelationService', () => new RelationService())
  provideForAccount('ContactListController', () => new ContactListController())
  provideForAccount('FamilyListController', () => new FamilyListController())
  provideForAccount('RoleListController', () => new RoleListController())
}
