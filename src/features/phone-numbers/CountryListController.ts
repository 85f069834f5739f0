import { action, computed, observable } from 'mobx'
import { find } from '@/core/registry'
import { environment } from '@/platform/environment'
import { lastGoodReply } from '@/platform/boxes/lastGoodReply'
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
  @observable private accessor guess = ''
  private guessing?: Promise<void>

  async init(): Promise<this> {
    await this.settled()
    await this.guessing
    return this
  }

  @computed get defaultCountry(): CountryListModel | undefined {
    return this.list.find(({ countryShort }) => countryShort === this.guess)
  }

  /** Does nothing, since a lost write can't have changed the countries. */
  override async reload(): Promise<void> {}

  async loadData(): Promise<CountryListModel[]> {
    if (!this.guess) this.guessing = this.guessCountry()
    const entity = await find('PreLaunchService').getCountryList()
    if (!entity.success) this.noteFailure(entity)
    const countries = await lastGoodReply(entity, CACHE_KEY, CountryListModel.fromJson)
    return withFirst(countries)
  }

  /** Asks a web service in which country the phone is. If that fails, the user chooses the country. */
  private async guessCountry(): Promise<void> {
    try {
      const signal = AbortSignal.timeout(5000)
      const reply = await fetch(environment('COUNTRY_LOOKUP_URL'), { signal })
      const { country } = (await reply.json()) as { country?: unknown }
      if (typeof country === 'string') this.keep(country)
    } catch {
      // The phone is offline, or the response isn't JSON.
    }
  }

  @action private keep(guess: string): void {
    this.guess = guess
  }
}

/** Moves the country with the most users to the top. */
export function withFirst(countries: CountryListModel[]): CountryListModel[] {
  const first = countries.find(({ countryShort }) => countryShort === FIRST)
  return first ? [first, ...countries.filter((country) => country !== first)] : countries
}
