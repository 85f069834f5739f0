import { environment } from '../environment'
import { LauncherUtils } from './LauncherUtils'

/** Opens places in the phone's maps app, or in the browser if there is none. */
export const MapsLauncherUtil = {
  launchCoordinates(latitude: number, longitude: number): boolean {
    return LauncherUtils.launchURL(this.createCoordinatesUri(latitude, longitude))
  },

  createCoordinatesUri(latitude: number, longitude: number): string {
    return this.createQueryUri(`${latitude},${longitude}`)
  },

  launchQuery(text: string): boolean {
    return LauncherUtils.launchURL(this.createQueryUri(text))
  },

  createQueryUri(text: string): string {
    return `${environment('MAPS_SEARCH_URL')}?${new URLSearchParams({ api: '1', query: text })}`
  },
}
