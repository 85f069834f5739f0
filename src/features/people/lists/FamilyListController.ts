import { action, computed, observable } from 'mobx'
import { find } from '@/core/registry'
import type { Answer } from '@/platform/http/BaseService'
import { StateListController } from '@/ui/controllers/StateListController'
import type { FamilyMemberModel } from '../records/FamilyMemberModel'

declare module '@/core/registry' {
  interface Registered {
    FamilyListController: FamilyListController
  }
}

/** The user's nuclear family: the parents and their children. */
export class FamilyListController extends StateListController<FamilyMemberModel> {
  @observable accessor searchText = ''

  /** The members that match the search. */
  @computed get shownMembers(): readonly FamilyMemberModel[] {
    const { searchText } = this
    const text = searchText.toLowerCase()
    return this.list.filter(
      ({ name = '', phone = '' }) =>
        name.toLowerCase().includes(text) || phone.includes(searchText),
    )
  }

  get adminList(): readonly FamilyMemberModel[] {
    return this.shownMembers.filter(({ isadmin }) => isadmin)
  }

  /** The other parents. */
  get familyList(): readonly FamilyMemberModel[] {
    const { accessToken } = find('Session')
    return this.shownMembers.filter(({ isparent, token }) => isparent && token !== accessToken)
  }

  /** The parents other than the user who don't administer the family. */
  get subAdminList(): readonly FamilyMemberModel[] {
    return this.familyList.filter(({ isadmin }) => isadmin === false)
  }

  /**
   * Shown first, without a heading: the user, unless they are the admin. If the family has no admin,
   * all parents.
   */
  get getUncategorizedList(): readonly FamilyMemberModel[] {
    const parents = this.shownMembers.filter(
      ({ isparent, isadmin }) => isparent && isadmin === false,
    )
    const { accessToken } = find('Session')
    return this.adminList.length === 0
      ? parents
      : parents.filter(({ token }) => token === accessToken)
  }

  /** All members, regardless of the search. */
  get familyTokenList(): readonly string[] {
    return this.list.map(({ token = '' }) => token)
  }

  /** Whether the row offers to remove this member. The server may still refuse. */
  enableSlidable({ isparent = true, token }: FamilyMemberModel): boolean {
    const { isAdult, accessToken } = find('Session')
    return isAdult && isparent && token !== accessToken
  }

  async removeFamily({ token = '', username = '' }: FamilyMemberModel): Promise<void> {
    await this.changeAndReload(
      () => find('RelationService').removeFamily(token, username),
      (list) => list.every((one) => one.token !== token),
    )
  }

  loadData(): Answer<FamilyMemberModel> {
    return find('RelationService').getFamilyMember()
  }

  @action searchFamilyList(text: string): void {
    this.searchText = text
  }

  /** Call this when a page opens: clears the search and reloads the members. */
  beginAnew(): void {
    this.searchFamilyList('')
    void this.refreshList()
  }
}
