import type { LatLng } from './LatLng'

/** How an element is placed at its position. */
export interface Stance {
  /** The part of the element that is at the position. */
  anchor?: 'center' | 'bottom'
  /** Clockwise from north, in radians. */
  turn?: number
}

/** An element at a position of the map. */
export class Pin {
  /** Its place on the layer, in px. */
  spot = { x: 0, y: 0 }
  private width = 0
  private isGliding = false
  private aside = ''

  constructor(
    readonly element: HTMLElement,
    private position: LatLng,
    private readonly stance: Stance,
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

  /**
   * Moves to a new position with an animation, which is cut short if the map is zoomed or turned
   * meanwhile.
   */
  glideTo(position: LatLng): void {
    this.setGliding(true)
    this.position = position
    this.put()
  }

  /** Moves the element away from its position, by `x` and `y` px. */
  setAside({ x, y }: { x: number; y: number }): void {
    const aside = x === 0 && y === 0 ? '' : `${x}px ${y}px`
    if (aside === this.aside) return
    this.aside = aside
    this.element.style.translate = aside
  }

  draw(): void {
    this.setGliding(false)
    this.put()
  }

  private setGliding(isGliding: boolean): void {
    if (isGliding === this.isGliding) return
    this.isGliding = isGliding
    this.element.toggleAttribute('data-gliding', isGliding)
  }

  private put(): void {
    this.spot = this.pointOf(this.position)
    const { x, y } = this.spot
    const { anchor, turn } = this.stance
    const up = anchor === 'bottom' ? '-100%' : '-50%'
    const turned = turn === undefined ? '' : ` rotate(${turn}rad)`
    this.element.style.transform = `translate(${x}px, ${y}px) translate(-50%, ${up})${turned}`
  }
}
