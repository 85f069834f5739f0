import type { LatLng } from './LatLng'

/** An element that stands on one position of the map. */
export class Pin {
  private width = 0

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

  /** Measured once, since measuring costs a layout. */
  get radius(): number {
    this.width ||= this.element.offsetWidth
    return this.width / 2
  }

  moveTo(position: LatLng): void {
    this.position = position
    this.draw()
  }

  /** By so many pixels it stands beside its position. */
  setAside({ x, y }: { x: number; y: number }): void {
    this.element.style.translate = x === 0 && y === 0 ? '' : `${x}px ${y}px`
  }

  draw(): void {
    const { x, y } = this.pointOf(this.position)
    const up = this.anchor === 'center' ? '-50%' : '-100%'
    this.element.style.transform = `translate(${x}px, ${y}px) translate(-50%, ${up})`
  }
}
