import type { LatLng } from './LatLng'

/** An element that stands on one position of the map. */
export class Pin {
  /** Pixels by which it stands beside its position. */
  private aside = 0

  constructor(
    readonly element: HTMLElement,
    private position: LatLng,
    private readonly anchor: 'center' | 'bottom' = 'center',
    private readonly pointOf: (position: LatLng) => { x: number; y: number },
  ) {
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

  draw(): void {
    const { x, y } = this.pointOf(this.position)
    const up = this.anchor === 'center' ? '-50%' : '-100%'
    this.element.style.transform = `translate(${x + this.aside}px, ${y}px) translate(-50%, ${up})`
  }
}
