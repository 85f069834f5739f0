import type { LngLat, Map as Engine } from 'maplibre-gl'
import type { LatLng } from './LatLng'
import { Pin, type Stance } from './Pin'

/**
 * The layer with the pins of one map. While the map is only panned, the layer moves as a whole. The
 * engine's own markers would each be moved at every step, which is too slow for fifty of them.
 */
export class PinLayer {
  private readonly element = document.createElement('div')
  private readonly pins = new Set<Pin>()
  /** A position, and where it was on the screen when all pins were last placed. */
  private fixed!: { place: LngLat; x: number; y: number }
  private view = ''

  constructor(private readonly engine: Engine) {
    this.element.className = 'map-pins'
    engine.getCanvasContainer().append(this.element)
    this.layOut()
    engine.on('move', () => this.follow())
  }

  add(element: HTMLElement, position: LatLng, stance: Stance = {}): Pin {
    this.element.append(element)
    const pin = new Pin(element, position, stance, (place) => this.pointOf(place))
    this.pins.add(pin)
    return pin
  }

  remove(pin: Pin): void {
    this.pins.delete(pin)
    pin.element.remove()
  }

  private follow(): void {
    const isFar = Math.abs(this.engine.getCenter().lng - this.fixed.place.lng) > 90
    if (this.viewNow !== this.view || this.engine.getPitch() > 0 || isFar) return this.layOut()
    const { x, y } = this.shift
    this.element.style.transform = `translate(${x}px, ${y}px)`
  }

  private layOut(): void {
    const place = this.engine.getCenter()
    const { x, y } = this.engine.project(place)
    this.fixed = { place, x, y }
    this.view = this.viewNow
    this.element.style.transform = ''
    for (const pin of this.pins) pin.draw()
  }

  private get viewNow(): string {
    return `${this.engine.getZoom()} ${this.engine.getBearing()}`
  }

  /** How far the map has been panned since then, in px. */
  private get shift(): { x: number; y: number } {
    const { x, y } = this.engine.project(this.fixed.place)
    return { x: x - this.fixed.x, y: y - this.fixed.y }
  }

  /** The place of a position on the layer, in px. */
  pointOf({ latitude, longitude }: LatLng): { x: number; y: number } {
    // The map repeats the world side by side. Take the copy in the middle of the map.
    const world = 360 * Math.round((this.fixed.place.lng - longitude) / 360)
    const { x, y } = this.engine.project([longitude + world, latitude])
    const { shift } = this
    return { x: x - shift.x, y: y - shift.y }
  }
}
