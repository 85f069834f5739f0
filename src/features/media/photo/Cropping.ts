import { Cropper, type CropperImage, type CropperSelection } from 'cropperjs'
import {
  around,
  fillFrame,
  fitting,
  middleOf,
  moveInto,
  overlap,
  pullFrame,
  type Area,
} from './areas'

/** Between the frame and the edge of the screen. */
const INSET = 20
const MOST_ZOOM = 8
/** Of the frame, in pixels of the screen: its corners need room for a finger each. */
const SMALLEST = 88
/** Of what is saved, in whatever shape: much more is more than a phone can hold. */
const MOST_POINTS = 16_000_000
/** So long the frame stays where it was let go, for another pull. */
const PAUSE = 400

const corners = ['nw', 'ne', 'se', 'sw']
const sides = ['n', 'e', 's', 'w']

const template = `<cropper-canvas>
  <cropper-image scalable translatable></cropper-image>
  <cropper-handle action="move" plain></cropper-handle>
  <cropper-selection resizable precise>
    <cropper-handle action="move" plain></cropper-handle>
    ${[...sides, ...corners].map((side) => `<cropper-handle action="${side}-resize" plain></cropper-handle>`).join('')}
  </cropper-selection>
</cropper-canvas>`

/** How the photo lies: of the steps across and down in it, the steps on the screen. */
type Turn = readonly [a: number, b: number, c: number, d: number]

const AS_IT_IS: Turn = [1, 0, 0, 1]
const turns = { left: [0, -1, 1, 0], right: [0, 1, -1, 0], flip: [-1, 0, 0, 1] } as const

/**
 * A photo on the screen that can be moved, enlarged, turned and mirrored, and on it a frame around
 * what is kept. The photo always fills the frame.
 */
export class Cropping {
  /** Ends when the photo is on screen, and fails when it can't be read. */
  readonly ready: Promise<void>

  private readonly cropper: Cropper
  private readonly photo: CropperImage
  private readonly frame: CropperSelection
  private readonly resizing: ResizeObserver
  private picture!: HTMLImageElement
  /** While it is laid out anew, nothing holds it. */
  private isPlacing = false
  private settling?: ReturnType<typeof setTimeout>

  constructor(
    private readonly room: HTMLElement,
    file: Blob,
    label: string,
  ) {
    const source = new Image()
    source.src = URL.createObjectURL(file)
    source.alt = label
    this.cropper = new Cropper(source, { container: room, template })
    this.photo = this.cropper.getCropperImage()!
    this.frame = this.cropper.getCropperSelection()!
    this.resizing = new ResizeObserver(() => this.settle())
    this.ready = this.start()
  }

  end(): void {
    clearTimeout(this.settling)
    this.resizing.disconnect()
    this.cropper.destroy()
    URL.revokeObjectURL((this.cropper.element as HTMLImageElement).src)
  }

  turn(way: keyof typeof turns): void {
    const turn = turns[way]
    if (turn[0] === 0) this.frame.aspectRatio = 1 / this.frame.aspectRatio
    this.showMove()
    this.settle(turn)
  }

  /** The whole photo, as it was. */
  reset(): void {
    this.showMove()
    this.begin()
  }

  private begin(): void {
    this.frame.aspectRatio = NaN
    const whole = { x: 0, y: 0, ...this.size }
    this.place(AS_IT_IS, whole, whole)
    this.settle()
  }

  /** The frame keeps its middle and takes this shape; without one it is free. */
  shape(ratio: number | undefined): void {
    this.frame.aspectRatio = ratio ?? NaN
    if (ratio === undefined) return
    const { frameArea, photoArea } = this
    const size = { width: ratio, height: 1 }
    const least = Math.max(frameArea.width / ratio, frameArea.height)
    const by = Math.min(least, fitting(size, photoArea))
    const frame = moveInto(around(middleOf(frameArea), size, by), photoArea)
    this.showMove()
    this.place(this.lie, photoArea, frame)
    this.settle()
  }

  /** The proportions of the whole photo as it lies now. */
  get ratio(): number {
    return this.photoArea.width / this.photoArea.height
  }

  /** What is in the frame, as a picture that tells nothing else. */
  async save(): Promise<Blob> {
    const { frameArea, picture, zoom } = this
    const width = frameArea.width / zoom
    const height = frameArea.height / zoom
    const by = Math.min(1, Math.sqrt(MOST_POINTS / (width * height)))
    const canvas = new OffscreenCanvas(
      Math.max(1, Math.round(width * by)),
      Math.max(1, Math.round(height * by)),
    )
    const context = canvas.getContext('2d')!
    // What is transparent would turn black.
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    const middle = middleOf(this.photoArea)
    context.scale(canvas.width / frameArea.width, canvas.height / frameArea.height)
    context.translate(middle.x - frameArea.x, middle.y - frameArea.y)
    const [a, b, c, d] = this.lie
    context.transform(a * zoom, b * zoom, c * zoom, d * zoom, 0, 0)
    context.drawImage(picture, -picture.naturalWidth / 2, -picture.naturalHeight / 2)
    return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 })
  }

  private async start(): Promise<void> {
    this.picture = await this.photo.$ready()
    this.begin()
    this.photo.addEventListener('transform', (event) => this.holdPhoto(event as CustomEvent))
    this.frame.addEventListener('change', (event) => this.holdFrame(event as CustomEvent))
    const canvas = this.cropper.getCropperCanvas()!
    canvas.addEventListener('actionstart', () => {
      clearTimeout(this.settling)
      this.room.removeAttribute('data-moves')
    })
    canvas.addEventListener('actionend', () => {
      this.settling = setTimeout(() => {
        this.showMove()
        this.settle()
      }, PAUSE)
    })
    this.resizing.observe(this.room)
  }

  /** What is laid out next glides to its place; what a finger moves follows it at once. */
  private showMove(): void {
    this.room.setAttribute('data-moves', '')
  }

  /** Turns all that is on screen and puts the frame into the middle, as large as there is room. */
  private settle(turn: Turn = AS_IT_IS): void {
    clearTimeout(this.settling)
    // A covered page has no size. Once it is seen again, all is put into its place.
    if (this.room.clientWidth === 0) return
    const { frameArea, photoArea, space, zoom } = this
    const isTurned = turn[0] === 0
    const turned = ({ width, height }: Area) =>
      isTurned ? { width: height, height: width } : { width, height }
    const by = Math.min(fitting(turned(frameArea), space), (MOST_ZOOM * this.leastZoom) / zoom)
    const middle = middleOf(space)
    const { x, y } = middleOf(photoArea)
    const [right, down] = [x - middleOf(frameArea).x, y - middleOf(frameArea).y]
    const photoMiddle = {
      x: middle.x + (turn[0] * right + turn[2] * down) * by,
      y: middle.y + (turn[1] * right + turn[3] * down) * by,
    }
    this.place(
      after(this.lie, turn),
      around(photoMiddle, turned(photoArea), by),
      around(middle, turned(frameArea), by),
    )
  }

  private place(lie: Turn, photo: Area, frame: Area): void {
    this.isPlacing = true
    this.layPhoto(lie, photo)
    this.frame.$change(frame.x, frame.y, frame.width, frame.height)
    this.isPlacing = false
  }

  /** A photo is turned around its own middle, from where it lies in its full size. */
  private layPhoto([a, b, c, d]: Turn, area: Area): void {
    const { width, height } = this.size
    const zoom = area.width / (a === 0 ? height : width)
    const { x, y } = middleOf(area)
    const steps = [a * zoom, b * zoom, c * zoom, d * zoom] as const
    this.photo.$setTransform(...steps, x - width / 2, y - height / 2)
  }

  private holdPhoto(event: CustomEvent<{ matrix: number[] }>): void {
    if (this.isPlacing) return
    const { matrix } = event.detail
    const next = this.areaOf(matrix)
    const isTooLarge = zoomOf(matrix) > MOST_ZOOM * this.leastZoom
    const held = isTooLarge ? this.photoArea : fillFrame(next, this.frameArea)
    if (isSame(held, next)) return
    event.preventDefault()
    this.isPlacing = true
    this.layPhoto(this.lie, held)
    this.isPlacing = false
  }

  private holdFrame(event: CustomEvent<Area>): void {
    if (this.isPlacing) return
    const { x, y, width, height } = event.detail
    const next = { x, y, width, height }
    const limits = overlap(this.photoArea, this.space)
    const { frameArea } = this
    const held = pullFrame(next, frameArea, limits, this.frame.aspectRatio > 0)
    const isTooSmall =
      held.width < Math.min(SMALLEST, frameArea.width) ||
      held.height < Math.min(SMALLEST, frameArea.height)
    if (!isTooSmall && isSame(held, next)) return
    event.preventDefault()
    if (isTooSmall) return
    this.isPlacing = true
    this.frame.$change(held.x, held.y, held.width, held.height)
    this.isPlacing = false
  }

  /** Where the frame may be. */
  private get space(): Area {
    const { clientWidth, clientHeight } = this.room
    const [width, height] = [clientWidth - 2 * INSET, clientHeight - 2 * INSET]
    return { x: INSET, y: INSET, width, height }
  }

  /** Of the photo's own pixels. */
  private get size() {
    return { width: this.picture.naturalWidth, height: this.picture.naturalHeight }
  }

  private get photoArea(): Area {
    return this.areaOf(this.photo.$getTransform())
  }

  private get frameArea(): Area {
    const { x, y, width, height } = this.frame
    return { x, y, width, height }
  }

  /** How many pixels of the screen one of the photo takes. */
  private get zoom(): number {
    return zoomOf(this.photo.$getTransform())
  }

  /** With which the whole photo is on screen. */
  private get leastZoom(): number {
    return fitting(this.photoArea, this.space) * this.zoom
  }

  private get lie(): Turn {
    const [a, b, c, d] = this.photo.$getTransform().map((step) => Math.round(step / this.zoom))
    return [a!, b!, c!, d!]
  }

  private areaOf(matrix: number[]): Area {
    const [a = 0, b = 0, c = 0, d = 0, right = 0, down = 0] = matrix
    const { width, height } = this.size
    const size = {
      width: Math.abs(a) * width + Math.abs(c) * height,
      height: Math.abs(b) * width + Math.abs(d) * height,
    }
    return around({ x: width / 2 + right, y: height / 2 + down }, size)
  }
}

function zoomOf([a = 0, b = 0]: number[]): number {
  return Math.hypot(a, b)
}

function after([a, b, c, d]: Turn, turn: Turn): Turn {
  const [e, f, g, h] = turn
  return [e * a + g * b, f * a + h * b, e * c + g * d, f * c + h * d]
}

function isSame(one: Area, other: Area): boolean {
  return (['x', 'y', 'width', 'height'] as const).every(
    (side) => Math.abs(one[side] - other[side]) < 0.01,
  )
}
