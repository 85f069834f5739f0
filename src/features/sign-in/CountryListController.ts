import { action, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { environment } from '@/platform/environment'
import { apiResultCache } from '@/platform/boxes/HiveHelper'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { StateListController } from '@/ui/controllers/StateListController'
import { CountryListModel } from './CountryListModel'

declare module '@/core/registry' {
  interface Registered {
    CountryListController: CountryListController
  }
}

const CACHE_KEY = 'country_list'
const FIRST = 'SG'

/** The countries with their dial codes, and the one that the phone seems to be in. */
export class CountryListController extends StateListController<CountryListModel> {
  @observableRef accessor defaultCountry: CountryListModel | undefined = undefined

  async init(): Promise<this> {
    await this.initData()
    await this.guessCountry()
    return this
  }

  async loadData(): Promise<CountryListModel[]> {
    const box = await find('HiveHelper').getBox(apiResultCache)
    const entity = await find('PreLaunchService').getCountryList()
    if (entity.success && entity.rawJson) await box.put(CACHE_KEY, JSON.stringify(entity.rawJson))
    const stored = entity.success ? undefined : box.get(CACHE_KEY)
    const { dataList } = stored
      ? ResponseEntity.fromJson(JSON.parse(stored), CountryListModel.fromJson)
      : entity
    return withFirst(dataList, ({ countryShort }) => countryShort === FIRST)
  }

  /** A wrong guess costs a tap; none costs nothing. */
  private async guessCountry(): Promise<void> {
    try {
      const signal = AbortSignal.timeout(5000)
      const reply = await fetch(environment('COUNTRY_LOOKUP_URL'), { signal })
      const { country } = (await reply.json()) as { country?: unknown }
      const guess = this.list.find(({ countryShort }) => countryShort === country)
      if (guess) this.keep(guess)
    } catch {
      // No line, or an answer that nobody understands.
    }
  }

  @action private keep(country: CountryListModel): void {
    this.defaultCountry = country
  }
}

function withFirst<T>(items: T[], isFirst: (item: T) => boolean): T[] {
  const first = items.find(isFirst)
  return first ? [first, ...items.filter((item) => item !== first)] : items
}
