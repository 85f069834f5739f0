import { action, computed, observable } from 'mobx'
import { StateListController } from './StateListController'

/** The controller of a list that comes page by page, with pull-to-refresh and load-more. */
export abstract class StatePaginationController<T> extends StateListController<T> {
  /** Number of the last page loaded, from 1. */
  @observable accessor currentPage = 1
  @observable accessor noMoreData = false

  /** The next page couldn't be loaded. */
  @computed get hasFailed(): boolean {
    return (this.failedPage ?? 1) > 1
  }

  /** Loads no further page while another one is loading. */
  loadNextPage(): Promise<void> {
    return this.isLoading ? this.refreshList() : this.loadPage(this.currentPage + 1)
  }

  /** Identifies a row, so that one that has moved on to the next page isn't shown twice. */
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
