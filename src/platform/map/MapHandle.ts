import type { Map as Engine, MapLibreEvent } from 'maplibre-gl'
import { nextFrame } from '@/core/nextFrame'
import { wait } from '@/core/wait'
import { whenIdle } from '@/core/whenIdle'
import type * as EngineModule from './engine'
import { freeArea, type MapArea } from './freeArea'
import { normalised, type LatLng } from './LatLng'
import { MapDrawings } from './MapDrawings'
import { MapMarkers } from './MapMarkers'

export type MapKind = 'street' | 'terrain'

export interface MapSettings {
  styleUrl: string
  /** The style of the kind `terrain`. Without it, both kinds look the same. */
  terrainStyleUrl?: string
  /** The first position of the camera. */
  start?: LatLng
  /**
   * The parts of the map that are covered now, for example by a card. The camera shows positions beside
   * them.
   */
  covers?: () => MapArea[]
  onTap?: (position: LatLng) => void
  onMove?: (camera: LatLng, isByUser: boolean) => void
  onIdle?: (camera: LatLng) => void
}

export interface FitOptions {
  /** px around the positions that are shown. */
  padding: number
  isAnimated?: boolean
  /** Shows a single position at the current zoom, instead of from nearby. */
  keepsZoom?: boolean
}

// The app counts zoom on tiles of 256 pixels, the engine on tiles of 512.
const zoomShift = 1
const cameraMilliseconds = 300
/** ms that the streets wait for the markers. */
const PATIENCE = 1000
/** Close enough for all markers to be separate. */
const closestFit = 19
/**
 * px. So close to the edge of the map, or to something that covers it, half of a marker may be hidden.
 */
const edge = 40

/** One open map: its markers, its drawings and its camera. */
export class MapHandle {
  readonly markers: MapMarkers
  readonly drawings: MapDrawings
  /**
   * The whole map, also while another page covers it. It is measured only when its size changes, since
   * measuring costs a layout.
   */
  private whole: MapArea = { left: 0, top: 0, right: 0, bottom: 0 }
  private shownKind: MapKind = 'street'
  private stage: 'bare' | 'styled' | 'closed' = 'bare'
  private hasStyle = false
  private hasGaps = false
  private retry?: ReturnType<typeof setTimeout>
  /** The last position for `reveal`, if the map was covered. */
  private missed?: LatLng

  static async open(container: HTMLElement, settings: MapSettings): Promise<MapHandle> {
    // Setting up the drawing of a map takes so long that its page would open late.
    const [module] = await Promise.all([import('./engine'), nextFrame()])
    const { latitude, longitude, zoom } = normalised(
      settings.start ?? { latitude: 0, longitude: 0, zoom: 10 },
    )
    const engine = module.mapIn(container)
    engine.jumpTo({ center: [longitude, latitude], zoom: (zoom ?? 0) - zoomShift })
    return new MapHandle(engine, module, settings)
  }

  private constructor(
    private readonly engine: Engine,
    private readonly module: typeof EngineModule,
    private readonly settings: MapSettings,
  ) {
    this.drawings = new MapDrawings(engine)
    this.markers = new MapMarkers(engine, module, (members) => {
      void this.fit(members, { padding: 90 })
    })
    engine.addControl(new module.NavigationControl({ showZoom: false }), 'top-right')
    this.measure()
    new ResizeObserver(() => {
      module.fit(engine)
      this.measure()
      if (this.missed) void this.reveal(this.missed)
    }).observe(engine.getContainer())
    engine.on('rotate', () => {
      engine.getContainer().toggleAttribute('data-turned', Math.abs(engine.getBearing()) > 0.5)
    })
    engine.on('click', ({ lngLat }) => {
      settings.onTap?.(normalised({ latitude: lngLat.lat, longitude: lngLat.lng, zoom: 0 }))
    })
    engine.on('move', (event: MapLibreEvent<unknown>) => {
      settings.onMove?.(this.camera, !!event.originalEvent)
    })
    engine.on('moveend', () => settings.onIdle?.(this.camera))
    engine.on('style.load', () => (this.hasStyle = true))
    // Offline, the markers are shown without streets, which are loaded when there is a connection.
    engine.on('error', () => {
      this.hasGaps = true
      if (this.hasStyle) return
      clearTimeout(this.retry)
      this.retry = setTimeout(() => this.loadStyle(), 5000)
    })
    addEventListener('online', this.fillGaps)
    void wait(PATIENCE).then(() => this.showStreets())
  }

  /**
   * Loads the streets. Call it when the markers are shown, since drawing the streets keeps a phone
   * busy. After `PATIENCE`, they are loaded without it.
   */
  async showStreets(): Promise<void> {
    await whenIdle()
    if (this.stage === 'bare') this.loadStyle()
  }

  get camera(): LatLng & { zoom: number } {
    const { lat, lng } = this.engine.getCenter()
    const zoom = this.engine.getZoom() + zoomShift
    return normalised({ latitude: lat, longitude: lng, zoom })
  }

  get kind(): MapKind {
    return this.shownKind
  }

  set kind(kind: MapKind) {
    if (kind === this.shownKind) return
    this.shownKind = kind
    this.loadStyle()
  }

  /** Resolves when the camera has stopped, also if another movement has replaced this one. */
  async moveTo(position: LatLng, options: { zoom?: number; isAnimated?: boolean } = {}) {
    const { left, top, right, bottom } = this.free
    const { whole } = this
    await this.ease(position, {
      ...options,
      offset: [(left + right - whole.right) / 2, (top + bottom - whole.bottom) / 2],
    })
  }

  /** Shows all these positions. */
  async fit(positions: LatLng[], options: FitOptions): Promise<void> {
    const [first] = positions
    if (!first) return
    const { padding, isAnimated, keepsZoom } = options
    if (positions.length === 1)
      return this.moveTo(first, { zoom: keepsZoom ? undefined : 15, isAnimated })
    const places = positions.map(normalised)
    const latitudes = places.map(({ latitude }) => latitude)
    const longitudes = places.map(({ longitude }) => longitude)
    const { whole } = this
    const { left, top, right, bottom } = this.free
    /** The padding on one side, beside what covers it: never more than a third of the free room. */
    const clear = (covered: number, room: number) =>
      covered + Math.min(Math.max(padding - covered, edge), room / 3)
    const camera = this.engine.cameraForBounds(
      [
        [Math.min(...longitudes), Math.min(...latitudes)],
        [Math.max(...longitudes), Math.max(...latitudes)],
      ],
      {
        padding: {
          left: clear(left, right - left),
          right: clear(whole.right - right, right - left),
          top: clear(top, bottom - top),
          bottom: clear(whole.bottom - bottom, bottom - top),
        },
        maxZoom: closestFit - zoomShift,
        bearing: 0,
      },
    )
    if (!camera?.center || camera.zoom === undefined) return
    const { lat, lng } = camera.center as { lat: number; lng: number }
    await this.ease(
      { latitude: lat, longitude: lng },
      { zoom: camera.zoom + zoomShift, isAnimated },
    )
  }

  /** Shows all markers, or those with these ids and the ones that would then be covered. */
  async fitMarkers(options: FitOptions & { ids?: string[] }): Promise<void> {
    const { ids } = options
    const { list } = this.markers
    let shown = list.filter(({ id }) => !ids || ids.includes(id))
    for (let hidden = shown; hidden.length > 0; shown = [...shown, ...hidden]) {
      await this.fit(shown, options)
      hidden = list.filter((marker) => !shown.includes(marker) && this.isHidden(marker))
    }
  }

  /** Moves to the marker nearest to the middle of the visible part, and resolves to its position. */
  async moveToNearestMarker(): Promise<LatLng | undefined> {
    const { left, top, right, bottom } = this.free
    const middle = this.engine.unproject([(left + right) / 2, (top + bottom) / 2])
    let nearest: { position: LatLng; metres: number } | undefined
    for (const { latitude, longitude } of this.markers.list) {
      const metres = middle.distanceTo(new this.module.LngLat(longitude, latitude))
      if (!nearest || metres < nearest.metres) {
        nearest = { position: { latitude, longitude, zoom: 0 }, metres }
      }
    }
    if (nearest) await this.moveTo(nearest.position, { zoom: 17 })
    return nearest?.position
  }

  /**
   * Moves the map only if the position is near its edge, outside or covered. Does nothing while the map
   * is moving. If another page covers the map, it moves when the user returns.
   */
  async reveal(position: LatLng): Promise<void> {
    const isCovered = !this.engine.getContainer().checkVisibility()
    this.missed = isCovered ? position : undefined
    if (isCovered || this.engine.isMoving()) return
    const { left, top, right, bottom } = this.free
    const { x, y } = this.toScreen(position)
    const isSeen = x > left + edge && x < right - edge && y > top + edge && y < bottom - edge
    if (!isSeen) await this.moveTo(position)
  }

  toScreen({ latitude, longitude }: LatLng): { x: number; y: number } {
    const { x, y } = this.engine.project([longitude, latitude])
    return { x, y }
  }

  toPosition({ x, y }: { x: number; y: number }): LatLng {
    const { lat, lng } = this.engine.unproject([x, y])
    return normalised({ latitude: lat, longitude: lng })
  }

  close(): void {
    this.stage = 'closed'
    clearTimeout(this.retry)
    removeEventListener('online', this.fillGaps)
    this.markers.close()
    this.engine.stop()
    const container = this.engine.getContainer()
    this.engine.remove()
    container.remove()
  }

  private measure(): void {
    const { clientWidth, clientHeight } = this.engine.getContainer()
    if (clientWidth) this.whole = { left: 0, top: 0, right: clientWidth, bottom: clientHeight }
  }

  private isHidden(position: LatLng): boolean {
    const { x, y } = this.toScreen(position)
    const covers = this.settings.covers?.() ?? []
    return covers.some(
      ({ left, top, right, bottom }) =>
        x > left - edge / 2 && x < right + edge / 2 && y > top - edge / 2 && y < bottom + edge / 2,
    )
  }

  /** The part of the map that isn't covered. */
  private get free(): MapArea {
    return freeArea(this.whole, this.settings.covers?.() ?? [])
  }

  /** Moves a position to `offset`, in px from the middle of the map. */
  private async ease(
    position: LatLng,
    options: { zoom?: number; isAnimated?: boolean; offset?: [number, number] },
  ): Promise<void> {
    const { latitude, longitude } = normalised(position)
    const { zoom, isAnimated = true, offset } = options
    // Ends the running movement first, or its `moveend` would be taken for the new one's.
    this.engine.stop()
    const rests = this.engine.once('moveend')
    this.engine.easeTo({
      center: [longitude, latitude],
      ...(zoom !== undefined && { zoom: zoom - zoomShift, bearing: 0, pitch: 0 }),
      ...(offset && { offset }),
      duration: isAnimated ? cameraMilliseconds : 0,
    })
    await rests
  }

  private readonly fillGaps = () => {
    if (this.hasGaps) this.loadStyle()
  }

  private loadStyle(): void {
    const { styleUrl, terrainStyleUrl } = this.settings
    clearTimeout(this.retry)
    this.stage = 'styled'
    this.hasStyle = false
    this.hasGaps = false
    const url = this.shownKind === 'terrain' ? (terrainStyleUrl ?? styleUrl) : styleUrl
    this.engine.setStyle(url, { diff: false })
  }
}
