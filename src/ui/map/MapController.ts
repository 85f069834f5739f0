import { action, observable, observableRef } from 'mobx'
import type { LatLng } from '@/platform/map/LatLng'
import type { MapHandle, MapKind } from '@/platform/map/MapHandle'
import { avatarMarker } from './markerImages'

interface CustomMarker {
  avatar?: string
  /** Replaces the framed avatar, centred on the position. */
  icon?: HTMLElement
  /** The marker's name for a screen reader. */
  label?: string
  anchor?: 'center' | 'bottom'
  /** Rotation in radians, clockwise from north. */
  turn?: number
  /** Markers with a higher order lie on top. */
  order?: number
  onTap?: () => void
  /** Draws a circle around it, this many metres across. */
  radius?: number
}

/** What pages do with a map. Calls do nothing until the map has loaded. */
export class MapController {
  @observableRef accessor map: MapHandle | undefined = undefined
  @observable accessor mapType: MapKind = 'street'
  /** The initial position of the camera. */
  cameraTarget?: LatLng

  /** The current picture of each marker. */
  private readonly avatars = new Map<string, string>()

  constructor(private readonly clusteringOn = false) {}

  /** Sets the initial position. The default zoom shows single streets. */
  startAt({ latitude, longitude }: LatLng, zoom = 17): void {
    this.cameraTarget = { latitude, longitude, zoom }
  }

  @action onMapCreated(map: MapHandle): void {
    this.avatars.clear()
    this.map = map
    map.markers.isClustering = this.clusteringOn
    map.kind = this.mapType
  }

  /** Ignored if the next page has opened a map of its own meanwhile. */
  @action onMapClosed(map: MapHandle): void {
    if (this.map === map) this.map = undefined
  }

  @action setMapType(mapType: MapKind): void {
    this.mapType = mapType
    if (this.map) this.map.kind = mapType
  }

  /**
   * Adds or moves the marker of a child's watch or phone. Its picture is redrawn only when it changed.
   */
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

  /** Highlights one marker, or none without an id. */
  selectMarker(id?: string): void {
    this.map?.markers.select(id)
  }

  /** Animates rings around the marker of a device that is being located. */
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

  /** Moves the map just far enough to show this position. */
  async reveal(position: LatLng): Promise<void> {
    await (await this.drawn())?.reveal(position)
  }

  /** Fits all markers, or those with these ids, into the view. A single one keeps the zoom. */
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

  /** Waits a frame, so that panels opened or closed with a camera move count for it. */
  private async drawn(): Promise<MapHandle | undefined> {
    if (this.map) await new Promise(requestAnimationFrame)
    return this.map
  }
}
