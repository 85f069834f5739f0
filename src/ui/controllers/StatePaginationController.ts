import { action, computed, observable } from 'mobx'
import { StateListController } from './StateListController'

/** The controller of a list that comes page by page, with pull-to-refresh and load-more. */
export abstract class StatePaginationController<T> extends StateListController<T> {
  /** The page that came last. The first is 1. */
  @observable accessor currentPage = 1
  @observable accessor noMoreData = false

  abstract override loadData(pageNum?: number): Promise<readonly T[]>

  /** The page after the last row didn't come. */
  @computed get hasFailed(): boolean {
    return (this.failedPage ?? 1) > 1
  }

  /** While something loads, no further page is asked for. */
  loadNextPage(): Promise<void> {
    return this.isLoading ? this.refreshList() : this.loadPage(this.currentPage + 1)
  }

  /** What tells one row from the others: what has slid onto the next page shows once. */
  protected idOf(row: T): unknown {
    return row
  }

  @action protected override showPage(page: readonly T[], pageNum: number): void {
    const known = new Set(pageNum === 1 ? [] : this.list.map((row) => this.idOf(row)))
    const fresh = page.filter((row) => !known.has(this.idOf(row)))
    this.currentPage = pageNum
    this.noMoreData = page.length === 0
    this.list = pageNum === 1 ? page : [...this.list, ...fresh]
  }
}
