import { reaction } from 'mobx'
import { find } from '@/core/registry'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { StateController } from '@/ui/controllers/StateController'

/** One post on a page of its own. */
export class SinglePostController extends StateController {
  private stopWaiting?: () => void

  constructor(private readonly id: string) {
    super()
  }

  get post(): QuiroMomentsModel | undefined {
    return find('Posts').get(Number(this.id))
  }

  override onInit(): void {
    super.onInit()
    // With the post, its page has gone.
    this.stopWaiting = reaction(
      () => this.post !== undefined,
      (isThere) => !isThere && void find('Navigator').backFrom('/quiroMomentsSinglePage'),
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
    if (this.post) this.setBusy(false)
    else if (this.checkEntity(entity)) this.setEmpty()
  }

  /** The page says itself what is wrong. */
  protected override onDioError(): void {}
  protected override onResponseError(): void {}
}
