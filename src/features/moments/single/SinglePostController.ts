import { reaction } from 'mobx'
import { find } from '@/core/registry'
import { isMissing } from '../posts/Posts'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { StateController } from '@/ui/controllers/StateController'

/** One post on a page of its own. */
export class SinglePostController extends StateController {
  constructor(
    /** The page, which also closes while others cover it. */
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
    // Closes the page of a post that was deleted, unless the page shows an error.
    this.atClose(
      reaction(
        () => this.post !== undefined,
        (isThere) =>
          !isThere && this.viewState === 'idle' && void find('Navigator').withdraw(this.page),
      ),
    )
    void this.initData()
  }

  /** Shows the known post until the server's response. */
  override async initData(): Promise<void> {
    if (!this.post) this.setBusy(true)
    const take = find('Posts').ask()
    const entity = await find('QuiroMomentsService').getPostDetails(this.id)
    take(entity.dataList)
    const isGone = isMissing(entity)
    if (this.post && !isGone) return this.setBusy(false)
    this.setBusy(true)
    if (this.checkEntity(entity)) this.setEmpty()
    // Deleted elsewhere, but still in the feed.
    if (isGone) find('Posts').deletePostFromList(Number(this.id))
  }

  /** The page shows its own error. */
  protected override onDioError(): void {}
  protected override onResponseError(): void {}
}
