import { reaction } from 'mobx'
import { find } from '@/core/registry'
import { isOfNone } from '../posts/Posts'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { StateController } from '@/ui/controllers/StateController'

/** One post on a page of its own. */
export class SinglePostController extends StateController {
  private stopWaiting?: () => void

  constructor(
    /** It also goes from under those that cover it. */
    private readonly page: object,
    private readonly id: string,
  ) {
    super()
  }

  get post(): QuiroMomentsModel | undefined {
    return find('Posts').get(Number(this.id))
  }

  override onInit(): void {
    super.onInit()
    // With the post, its page has gone, unless that says why nothing is on it.
    this.stopWaiting = reaction(
      () => this.post !== undefined,
      (isThere) =>
        !isThere && this.viewState === 'idle' && void find('Navigator').withdraw(this.page),
    )
    void this.initData()
  }

  override onClose(): void {
    super.onClose()
    this.stopWaiting?.()
  }

  /** What is known of the post shows until the server says more. */
  override async initData(): Promise<void> {
    if (!this.post) this.setBusy(true)
    const take = find('Posts').ask()
    const entity = await find('QuiroMomentsService').getPostDetails(this.id)
    take(entity.dataList)
    const isGone = isOfNone(entity)
    if (this.post && !isGone) return this.setBusy(false)
    this.setBusy(true)
    if (this.checkEntity(entity)) this.setEmpty()
    // Deleted elsewhere, though it still stands in the feed.
    if (isGone) find('Posts').deletePostFromList(Number(this.id))
  }

  /** The page says itself what is wrong. */
  protected override onDioError(): void {}
  protected override onResponseError(): void {}
}
