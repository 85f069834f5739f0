import { action, observable } from 'mobx'
import { find } from '@/core/registry'
import { StateListController } from './StateListController'

/** The controller of a list that comes page by page, with pull-to-refresh and load-more. */
export abstract class StatePaginationController<T> extends StateListController<T> {
  /** The page that was asked for last. The first is 1. */
  @observable accessor currentPage = 1
  @observable accessor noMoreData = false
  /** The last page asked for failed; the next load asks for it again. */
  @observable accessor hasFailed = false

  abstract override loadData(pageNum?: number): Promise<T[]>

  override refreshList(): Promise<void> {
    return this.load(1)
  }

  loadNextPage(): Promise<void> {
    return this.load(this.currentPage + 1)
  }

  /** One load at a time: what comes while another runs is ignored. */
  private async load(pageNum: number): Promise<void> {
    if (this.isLoading) return
    this.begin()
    try {
      this.finishPage(pageNum, await this.loadData(pageNum))
    } catch (error) {
      find('Logger').log('fatal', `${this.constructor.name} can't load page ${pageNum}.`, error)
      this.failPage(pageNum)
    }
  }

  @action private begin(): void {
    this.isLoading = true
    this.hasFailed = false
    if (this.viewState === 'error') this.setBusy(true)
  }

  @action private finishPage(pageNum: number, page: readonly T[]): void {
    if (page.length === 0 && this.viewState === 'error') return this.failPage(pageNum)
    this.isLoading = false
    this.currentPage = pageNum
    this.noMoreData = page.length === 0
    this.list = pageNum === 1 ? page : [...this.list, ...page]
    if (this.list.length === 0) this.setEmpty()
    else this.setBusy(false)
  }

  /** What is on screen stays there; only a list without anything shows the failure itself. */
  @action private failPage(pageNum: number): void {
    this.isLoading = false
    this.hasFailed = true
    this.viewState = pageNum === 1 && this.list.length === 0 ? 'error' : 'idle'
  }
}
