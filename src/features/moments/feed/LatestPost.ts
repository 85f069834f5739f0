import { action, observable } from 'mobx'
import { Latest } from '@/core/Latest'
import { find } from '@/core/registry'
import { QuiroMomentsModel } from '../records/QuiroMomentsModel'

declare module '@/core/registry' {
  interface Registered {
    LatestPost: LatestPost
  }
}

/** The newest post of the feed, which the home tab shows over the map. */
export class LatestPost {
  /** Whether there are posts. The latest one may still be unreadable. */
  @observable accessor hasPosts = false
  /** Whether a response has arrived or failed. */
  @observable accessor isKnown = false
  @observable private accessor id: number | undefined = undefined
  private readonly asking = new Latest()

  get latestPostRecord(): QuiroMomentsModel | undefined {
    return find('Posts').get(this.id)
  }

  /** Shows the stored post first, then the server's. */
  async getLatestPost(): Promise<void> {
    const isLatest = this.asking.begin()
    const take = find('Posts').ask()
    await find('HiveHelper').cacheApiCall(
      find('QuiroMomentsService').getUserFeed({ pageSize: 1 }),
      'latest_post',
      QuiroMomentsModel.fromJson,
      () => this.keep(),
      ({ dataList }, isStored) => {
        if (!isLatest()) return
        this.keep(isStored ? find('Posts').take(dataList) : take(dataList))
        this.setHasPosts(dataList.length > 0)
      },
    )
  }

  @action private setHasPosts(hasPosts: boolean): void {
    this.hasPosts = hasPosts
  }

  @action private keep([post]: readonly number[] = []): void {
    if (post !== undefined) this.id = post
    this.isKnown = true
  }
}
