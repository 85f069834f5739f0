import { action, observable } from 'mobx'
import { StateListController } from '@/ui/controllers/StateListController'
import type { SearchUserModel } from '../records/SearchUserModel'
import { searchPeople } from './searchPeople'
import { withoutUser } from './withoutUser'

/** Looks for somebody by name or number, for the user or in the name of a child. */
export class SearchUserController extends StateListController<SearchUserModel> {
  @observable accessor searchText = ''
  /** What the list was last searched for. */
  @observable accessor searched = ''

  constructor(readonly token?: string) {
    super()
  }

  async loadData(): Promise<readonly SearchUserModel[]> {
    this.remember()
    if (!this.searched) return []
    const entity = await searchPeople(this.searched, this.token)
    return this.checkEntity(entity) ? withoutUser(entity.dataList, this.token) : []
  }

  @action change(searchText: string): void {
    this.searchText = searchText
  }

  @action private remember(): void {
    this.searched = this.searchText
  }
}
