import { action, observable, observableRef } from 'mobx'
import type { LatLng } from '@/platform/map/LatLng'
import type { MapHandle, MapKind } from '@/platform/map/MapHandle'
import { avatarMarker } from './markerImages'

interface CustomMarker {
  avatar?: string
  /** In place of the avatar's frame; it stands exactly on the position. */
  icon?: HTMLElement
  /** The marker's name for a screen reader. */
  label?: string
  anchor?: 'center' | 'bottom'
  /** Clockwise from north, in radians. */
  turn?: number
  /** Higher ones lie above lower ones. */
  order?: number
  onTap?: () => void
  /** Draws a circle of half so many metres around it. */
  radius?: number
}

/** One map of a page, in the words of the pages. Until the map itself is there, nothing happens. */
export class MapController {
  @observableRef accessor map: MapHandle | undefined = undefined
  @observable accessor mapType: MapKind = 'street'
  /** Where the camera begins. */
  cameraTarget?: LatLng

  /** The picture that each marker shows now. */
  private readonly avatars = new Map<string, string>()

  constructor(private readonly clusteringOn = false) {}

  /** Begins there, so near that single streets are seen. */
  startAt({ latitude, longitude }: LatLng, zoom = 17): void {
    this.cameraTarget = { latitude, longitude, zoom }
  }

  @action onMapCreated(map: MapHandle): void {
    this.avatars.clear()
    this.map = map
    map.markers.isClustering = this.clusteringOn
    map.kind = this.mapType
  }

  /** A page that leaves takes its own map along, not that of the page after it. */
  @action onMapClosed(map: MapHandle): void {
    if (this.map === map) this.map = undefined
  }

  @action setMapType(mapType: MapKind): void {
    this.mapType = mapType
    if (this.map) this.map.kind = mapType
  }

  /** Places a child's watch or phone, or moves it; its picture is drawn anew only when it changed. */
  addCustomMarker(isWatch: boolean, position: LatLng, id: string, marker: CustomMarker = {}): void {
    if (!this.map) return
    const { avatar = '', icon, radius, ...others } = marker
    const isDrawn = this.avatars.get(id) === avatar
    const element = icon ?? (isDrawn ? undefined : avatarMarker(avatar, isWatch))
    this.avatars.set(id, avatar)
    this.map.markers.place({ ...others, id, position, element, isExact: icon !== undefined })
    if (radius === undefined) return
    const fill = 'rgba(0, 122, 255, 0.2)'
    this.map.drawings.setCircle({ id, middle: position, radius: radius / 2, fill })
  }

  removeMarker(id: string): void {
    this.avatars.delete(id)
    this.map?.markers.remove(id)
    this.map?.drawings.removeCircle(id)
  }

  clearMarker(): void {
    this.avatars.clear()
    this.map?.markers.clear()
  }

  getMarkerList(): { id: string; latitude: number; longitude: number }[] {
    return this.map?.markers.list ?? []
  }

  /** Shows one marker as the chosen one; none without an id. */
  selectMarker(id?: string): void {
    this.map?.markers.select(id)
  }

  /** Rings spread from the marker of a device that is being asked where it is. */
  setRippleEffect(isOn: boolean, id: string): void {
    if (isOn) this.map?.markers.pulse(id)
    else this.map?.markers.stopPulse(id)
  }

  addPolyline(colour: string, id: string, points: LatLng[]): void {
    this.map?.drawings.setPath({ id, points, colour, width: 6 })
  }

  clearPolylines(): void {
    this.map?.drawings.clearPaths()
  }

  /** Marks a spot on the ground. */
  addCircle(middle: LatLng, fill: string, id: string): void {
    const line = '#6F35A5'
    this.map?.drawings.setCircle({ id, middle, radius: 2, fill, line, lineWidth: 3 })
  }

  clearCircle(): void {
    this.map?.drawings.clearCircles()
  }

  /** Keeps the zoom when none is given. */
  async animateCamera(latitude: number, longitude: number, zoom?: number): Promise<void> {
    await (await this.drawn())?.moveTo({ latitude, longitude }, { zoom })
  }

  /** Moves the map only as far as it takes to see this position. */
  async reveal(position: LatLng): Promise<void> {
    await (await this.drawn())?.reveal(position)
  }

  /** Shows all markers at once, or those with these ids. The zoom stays where there is only one. */
  async moveCameraWithinBounds(ids?: string[]): Promise<void> {
    const options = { padding: 50, ids, isAnimated: false, keepsZoom: true }
    await (await this.drawn())?.fitMarkers(options)
  }

  async animateCameraWithinBounds(padding: number): Promise<void> {
    await (await this.drawn())?.fitMarkers({ padding })
  }

  async moveToNearestMarker(): Promise<LatLng | undefined> {
    return (await this.drawn())?.moveToNearestMarker()
  }

  /** What was opened or closed together with a camera move must lie on the map before it begins. */
  private async drawn(): Promise<MapHandle | undefined> {
    if (this.map) await new Promise(requestAnimationFrame)
    return this.map
  }
}
