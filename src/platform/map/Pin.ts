import type { Map as Engine } from 'maplibre-gl'
import type { LatLng } from './LatLng'

/**
 * An element that stands on one position of the map. The engine's own markers do more at each
 * movement of the map than fifty of them can afford.
 */
export class Pin {
  /** Pixels by which it stands beside its position. */
  private aside = 0

  constructor(
    private readonly engine: Engine,
    readonly element: HTMLElement,
    private position: LatLng,
    private readonly anchor: 'center' | 'bottom' = 'center',
  ) {
    engine.getCanvasContainer().append(element)
    this.draw()
  }

  get place(): LatLng {
    return this.position
  }

  moveTo(position: LatLng): void {
    this.position = position
    this.draw()
  }

  setAside(pixels: number): void {
    if (pixels === this.aside) return
    this.aside = pixels
    this.draw()
  }

  /** To be called whenever the map has moved. */
  draw(): void {
    const { latitude, longitude } = this.position
    // Of the endlessly many worlds side by side, the one in the middle of the map.
    const round = 360 * Math.round((this.engine.getCenter().lng - longitude) / 360)
    const { x, y } = this.engine.project([longitude + round, latitude])
    const up = this.anchor === 'center' ? '-50%' : '-100%'
    this.element.style.transform = `translate(${x + this.aside}px, ${y}px) translate(-50%, ${up})`
  }

  remove(): void {
    this.element.remove()
  }
}
