import type { Map as Engine } from 'maplibre-gl'
import type * as EngineModule from './engine'
import { normalised, type LatLng } from './LatLng'
import type { Pin, Stance } from './Pin'
import { PinLayer } from './PinLayer'
import { stepAside } from './stepAside'

export interface MapMarker extends Stance {
  id: string
  position: LatLng
  /** The element to show. Omit it to keep the one that this marker has. */
  element?: HTMLElement
  /** The marker's name for a screen reader. */
  label?: string
  /** Markers with a higher order lie above others, and the selected marker above all. */
  order?: number
  /**
   * Stays on its position even if it covers others. Without it, markers that overlap are moved apart.
   */
  isExact?: boolean
  onTap?: () => void
}

interface Placed extends MapMarker {
  frame: HTMLElement
  pin: Pin
}

const clusterReach = 44
/** ms between two attempts to move overlapping markers apart. The browser animates between them. */
const spreadPause = 200
/** From this zoom of the engine on, no markers are clustered. */
const noClustersFrom = 18

/** The markers of one map. Each has an id of its own, even if several are at the same position. */
export class MapMarkers {
  private readonly placed = new Map<string, Placed>()
  private readonly clusters = new Map<string, Pin>()
  private readonly layer: PinLayer
  /** The frames of the markers that are hidden in clusters. */
  private hidden: ReadonlySet<HTMLElement> = new Set()
  private selected?: string
  private isClusteringOn = false
  private frame = 0
  private isArranged = true
  private isSpread = true
  private spreadAt = -Infinity
  private arrangedZoom = 0

  constructor(
    private readonly engine: Engine,
    private readonly module: typeof EngineModule,
    private readonly onClusterTap: (members: LatLng[]) => void,
  ) {
    this.layer = new PinLayer(engine)
    engine.on('zoom', () => {
      if (this.isClusteringOn && this.clusterZoom !== this.arrangedZoom) this.isArranged = false
      this.isSpread = false
      this.nextFrame()
    })
  }

  /** In the order in which they were first placed. */
  get list(): { id: string; latitude: number; longitude: number }[] {
    return [...this.placed.values()].map(({ id, position: { latitude, longitude } }) => ({
      id,
      latitude,
      longitude,
    }))
  }

  /** Places a marker, or moves and changes the one that has this id already. */
  place(given: MapMarker): void {
    const position = normalised(given.position)
    const before = this.placed.get(given.id)
    const element = given.element ?? before?.element
    const placed: Placed = { ...(before ?? this.add(given, position)), ...given, element, position }
    if (element && element !== before?.element) placed.frame.replaceChildren(element)
    if (given.label) placed.frame.setAttribute('aria-label', given.label)
    this.placed.set(given.id, placed)
    if (before && !isSameSpot(before.position, position)) placed.pin.glideTo(position)
    if (placed.order !== before?.order || !before) this.stack(placed)
    this.arrangeSoon()
  }

  remove(id: string): void {
    const placed = this.placed.get(id)
    if (placed) this.layer.remove(placed.pin)
    this.placed.delete(id)
    if (this.selected === id) this.selected = undefined
    this.arrangeSoon()
  }

  clear(): void {
    for (const { id } of this.list) this.remove(id)
  }

  /**
   * Shows one marker above the others and marks it with `data-selected`. Without an id, none is
   * selected.
   */
  select(id?: string): void {
    this.selected = id
    for (const placed of this.placed.values()) this.stack(placed)
    this.arrangeSoon()
  }

  /** Shows spreading rings around this marker only, until `stopPulse`. */
  pulse(id: string): void {
    if (!this.placed.has(id)) return
    for (const { frame, id: other } of this.placed.values()) {
      frame.toggleAttribute('data-pulsing', other === id)
    }
  }

  stopPulse(id: string): void {
    this.placed.get(id)?.frame.removeAttribute('data-pulsing')
  }

  /** Whether markers that would cover each other are shown as one with their number. */
  get isClustering(): boolean {
    return this.isClusteringOn
  }

  set isClustering(isOn: boolean) {
    this.isClusteringOn = isOn
    this.arrangeSoon()
  }

  close(): void {
    cancelAnimationFrame(this.frame)
    this.frame = -1
  }

  private add({ anchor, turn, onTap, id }: MapMarker, position: LatLng) {
    const frame = document.createElement(onTap ? 'button' : 'div')
    frame.className = 'map-marker'
    frame.addEventListener('click', (event) => {
      const tapped = this.placed.get(id)?.onTap
      if (!tapped) return
      // Otherwise the map would handle the tap too.
      event.stopPropagation()
      tapped()
    })
    return { frame, pin: this.layer.add(frame, position, { anchor, turn }) }
  }

  private stack({ frame, id, order = 0 }: Placed): void {
    const isSelected = id === this.selected
    frame.toggleAttribute('data-selected', isSelected)
    frame.style.zIndex = String(isSelected ? 1_000_000 : order)
  }

  private arrangeSoon(): void {
    this.isArranged = false
    this.nextFrame()
  }

  /** Combines changes that are made at the same time into one frame. */
  private nextFrame(): void {
    this.frame ||= requestAnimationFrame((now) => {
      this.frame = 0
      if (!this.isArranged) this.arrange()
      if (this.isSpread) return
      if (this.isPanned || now - this.spreadAt < spreadPause) this.nextFrame()
      else this.spread(now)
    })
  }

  /** A panned map moves all its markers alike, so they are only moved apart once it rests. */
  private get isPanned(): boolean {
    return this.engine.isMoving() && !this.engine.isZooming()
  }

  private get clusterZoom(): number {
    const zoom = this.engine.getZoom()
    return zoom >= noClustersFrom ? noClustersFrom : Math.min(noClustersFrom - 1, Math.round(zoom))
  }

  private arrange(): void {
    this.isArranged = true
    this.arrangedZoom = this.clusterZoom
    const groups = this.isClusteringOn ? this.crowded() : []
    const hidden = new Set(groups.flat().map(({ frame }) => frame))
    // Change only what differs: few of many moving markers enter or leave a cluster.
    for (const frame of new Set([...this.hidden, ...hidden]))
      frame.toggleAttribute('data-clustered', hidden.has(frame))
    this.hidden = hidden
    this.showClusters(groups)
    this.isSpread = false
  }

  /** Groups of markers that stand too close together at this zoom. */
  private crowded(): Placed[][] {
    const index = new this.module.Supercluster<{ placed: Placed }>({
      radius: clusterReach,
      extent: 512,
      minZoom: Math.min(this.arrangedZoom, noClustersFrom - 1),
      maxZoom: noClustersFrom - 1,
    })
    const free = [...this.placed.values()].filter(({ id }) => id !== this.selected)
    index.load(
      free.map((placed) => ({
        type: 'Feature',
        properties: { placed },
        geometry: {
          type: 'Point',
          coordinates: [placed.position.longitude, placed.position.latitude],
        },
      })),
    )
    return index
      .getClusters([-180, -90, 180, 90], this.arrangedZoom)
      .flatMap(({ properties }) =>
        'cluster_id' in properties
          ? [index.getLeaves(properties.cluster_id, Infinity).map((leaf) => leaf.properties.placed)]
          : [],
      )
  }

  private showClusters(groups: Placed[][]): void {
    const gone = new Set(this.clusters.keys())
    for (const members of groups) {
      const key = JSON.stringify(members.map(({ id }) => id).toSorted())
      const middle = (of: 'latitude' | 'longitude') =>
        members.reduce((sum, { position }) => sum + position[of], 0) / members.length
      gone.delete(key)
      const at = { latitude: middle('latitude'), longitude: middle('longitude') }
      const pin = this.clusters.get(key)
      if (pin) pin.moveTo(at)
      else this.addCluster(key, at)
    }
    for (const key of gone) {
      this.layer.remove(this.clusters.get(key)!)
      this.clusters.delete(key)
    }
  }

  private addCluster(key: string, at: LatLng): void {
    const ids = JSON.parse(key) as string[]
    const element = document.createElement('button')
    element.className = 'map-marker map-cluster'
    element.textContent = String(ids.length)
    const names = ids.map((id) => this.placed.get(id)?.label).filter(Boolean)
    if (names.length > 0) element.setAttribute('aria-label', `${ids.length}: ${names.join(', ')}`)
    element.addEventListener('click', (event) => {
      event.stopPropagation()
      this.onClusterTap(ids.flatMap((id) => this.placed.get(id)?.position ?? []))
    })
    this.clusters.set(key, this.layer.add(element, at))
  }

  /** Moves overlapping markers apart on the screen, so that all can be seen and tapped. */
  private spread(now: number): void {
    this.isSpread = true
    this.spreadAt = now
    const single = [...this.placed.values()].filter(
      ({ frame, isExact }) => !isExact && !this.hidden.has(frame),
    )
    const pins = [...single.map(({ pin }) => pin), ...this.clusters.values()]
    const fixed = this.placed.get(this.selected ?? '')?.pin
    const discs = pins.map((pin) => ({ ...pin.spot, radius: pin.radius, isFixed: pin === fixed }))
    stepAside(discs).forEach((by, index) => pins[index]!.setAside(by))
  }
}

function isSameSpot(one: LatLng, other: LatLng): boolean {
  return one.latitude === other.latitude && one.longitude === other.longitude
}
