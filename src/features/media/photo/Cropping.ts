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

/** px between the frame and the edge of the screen. */
const INSET = 20
const MOST_ZOOM = 8
/** The smallest width and height of the frame in px, so that each corner has room for a finger. */
const SMALLEST = 88
/** The most pixels in a saved picture, whatever its shape. Many more would exhaust a phone's memory. */
const MOST_POINTS = 16_000_000
/** ms after which a released frame moves to the middle. Until then the user can pull it again. */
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

/** How the photo is turned and mirrored: the first four values of a CSS matrix, each -1, 0 or 1. */
type Turn = readonly [a: number, b: number, c: number, d: number]

const AS_IT_IS: Turn = [1, 0, 0, 1]
const turns = { left: [0, -1, 1, 0], right: [0, 1, -1, 0], flip: [-1, 0, 0, 1] } as const

/**
 * A photo that can be moved, zoomed, turned and mirrored, and a frame around the part to keep. The
 * photo always fills the frame.
 */
export class Cropping {
  /** Resolves when the photo is on screen. Rejects if it can't be read. */
  readonly ready: Promise<void>

  private readonly cropper: Cropper
  private readonly photo: CropperImage
  private readonly frame: CropperSelection
  private readonly resizing: ResizeObserver
  private picture!: HTMLImageElement
  /**
   * True while this class moves the photo and the frame itself, so that the limits for fingers don't
   * apply.
   */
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

  /** Shows the whole photo again, neither turned nor mirrored. */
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

  /** Gives the frame this shape and keeps its middle. Undefined makes it free. */
  shape(ratio: number | undefined): void {
    this.frame.aspectRatio = ratio ?? NaN
    if (ratio === undefined) return
    const { frameArea, photoArea } = this
    const size = { width: ratio, height: 1 }
    const least = Math.max(frameArea.width / ratio, frameArea.height)
    const by = Math.min(least, fitting(size, photoArea))
    const frame = moveInto(around(middleOf(frameArea), size, by), photoArea)
    this.showMove()
    this.place(this.currentTurn, photoArea, frame)
    this.settle()
  }

  /** Width divided by height of the whole photo, as it is turned now. */
  get ratio(): number {
    return this.photoArea.width / this.photoArea.height
  }

  /** The part inside the frame as a new JPEG, without the photo's metadata. */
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
    // JPEG would turn transparent parts black.
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    const middle = middleOf(this.photoArea)
    context.scale(canvas.width / frameArea.width, canvas.height / frameArea.height)
    context.translate(middle.x - frameArea.x, middle.y - frameArea.y)
    const [a, b, c, d] = this.currentTurn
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

  /** Animates the next layout. Touches end this, since the photo has to follow the finger at once. */
  private showMove(): void {
    this.room.setAttribute('data-moves', '')
  }

  /** Turns the photo and the frame, and puts the frame into the middle, as large as possible. */
  private settle(turn: Turn = AS_IT_IS): void {
    clearTimeout(this.settling)
    // A covered page has no size. `resizing` calls this again when the page is visible.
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
      combined(this.currentTurn, turn),
      around(photoMiddle, turned(photoArea), by),
      around(middle, turned(frameArea), by),
    )
  }

  private place(turn: Turn, photo: Area, frame: Area): void {
    this.isPlacing = true
    this.layPhoto(turn, photo)
    this.frame.$change(frame.x, frame.y, frame.width, frame.height)
    this.isPlacing = false
  }

  /**
   * Moves the photo into `area`. The transform's origin is the middle of the photo in its full size.
   */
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
    this.layPhoto(this.currentTurn, held)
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

  /** The area in which the frame may be. */
  private get space(): Area {
    const { clientWidth, clientHeight } = this.room
    const [width, height] = [clientWidth - 2 * INSET, clientHeight - 2 * INSET]
    return { x: INSET, y: INSET, width, height }
  }

  /** Width and height of the photo itself, in its own pixels. */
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

  /** Screen pixels for each pixel of the photo. */
  private get zoom(): number {
    return zoomOf(this.photo.$getTransform())
  }

  /** The zoom at which the whole photo fits on the screen. */
  private get leastZoom(): number {
    return fitting(this.photoArea, this.space) * this.zoom
  }

  private get currentTurn(): Turn {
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

function combined([a, b, c, d]: Turn, turn: Turn): Turn {
  const [e, f, g, h] = turn
  return [e * a + g * b, f * a + h * b, e * c + g * d, f * c + h * d]
}

function isSame(one: Area, other: Area): boolean {
  return (['x', 'y', 'width', 'height'] as const).every(
    (side) => Math.abs(one[side] - other[side]) < 0.01,
  )
}
