/** Shows places in the phone's own maps app, or in the browser where there is none. */
export const MapsLauncherUtil = {
  launchCoordinates(latitude: number, longitude: number): boolean {
    return window.open(MapsLauncherUtil.createCoordinatesUri(latitude, longitude)) !== null
  },

  createCoordinatesUri(latitude: number, longitude: number): string {
    const query = new URLSearchParams({ api: '1', query: `${latitude},${longitude}` })
    return `https://www.google.com/maps/search/?${query}`
  },
}
