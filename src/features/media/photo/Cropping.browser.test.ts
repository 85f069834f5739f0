import { expect, onTestFinished, test } from 'vitest'
import { wait } from '@/core/wait'
import { Cropping } from './Cropping'
import { drawQuarters, readQuarters } from '@/platform/testing/quarters'
import { withNotes } from '@/platform/testing/withNotes'

async function photo(): Promise<Blob> {
  return new Blob([withNotes(new Uint8Array(await drawQuarters()))], { type: 'image/jpeg' })
}

function layOut(file: Blob) {
  const room = document.createElement('div')
  room.innerHTML = '<style>cropper-canvas { height: 100% }</style>'
  room.style.cssText = 'position: fixed; inset: 0; width: 390px; height: 600px'
  document.body.append(room)
  const cropping = new Cropping(room, file, 'Photo')
  onTestFinished(() => {
    cropping.end()
    room.remove()
  })
  return { cropping, room }
}

async function open(file?: Blob): Promise<Cropping> {
  const { cropping } = layOut(file ?? (await photo()))
  await cropping.ready
  return cropping
}

const look = (file: Blob) => readQuarters(URL.createObjectURL(file))

const square = (photo: Cropping) => photo.shape(1)
const left = (photo: Cropping) => photo.turn('left')
const right = (photo: Cropping) => photo.turn('right')
const flip = (photo: Cropping) => photo.turn('flip')

test.each([
  ['untouched', [], '200 × 400: blue red white green'],
  ['turned right', [right], '400 × 200: white blue green red'],
  ['turned left', [left], '400 × 200: red green blue white'],
  ['mirrored after a turn', [right, flip], '400 × 200: blue white red green'],
  ['turned after a mirror', [flip, right], '400 × 200: green red white blue'],
  ['cropped to a square', [square], '200 × 200: blue red white green'],
  ['cropped to a square and turned', [square, left], '200 × 200: red green blue white'],
  ['reset', [square, left, (photo: Cropping) => photo.reset()], '200 × 400: blue red white green'],
])('the saved picture is the one on screen: %s', async (_, steps, expected) => {
  const cropping = await open()
  for (const step of steps) step(cropping)
  const saved = await cropping.save()
  expect(await look(saved)).toBe(expected)
  expect(await saved.text()).not.toContain('Exif')
})

const canvas = () => document.querySelector('cropper-canvas')!

function pull(from: [number, number], to: [number, number], target: Element = canvas()): void {
  const send = (type: string, [clientX, clientY]: [number, number]) =>
    target.dispatchEvent(
      new PointerEvent(type, { bubbles: true, composed: true, pointerId: 1, clientX, clientY }),
    )
  send('pointerdown', from)
  send('pointermove', to)
  send('pointerup', to)
}

test('a photo that is zoomed and moved always fills its frame', async () => {
  const cropping = await open()
  for (let times = 0; times < 12; times++) {
    canvas().dispatchEvent(new WheelEvent('wheel', { deltaY: -1, clientX: 195, clientY: 300 }))
    await wait(60)
  }
  const inside = document.querySelector('cropper-selection cropper-handle[action="move"]')!
  pull([100, 100], [5000, 5000], inside)
  expect(await look(await cropping.save())).toMatch(/^\d+ × \d+: blue blue blue blue$/)
})

test('a corner of the frame stops at the edge of the photo, and pulling it inwards crops', async () => {
  const cropping = await open()
  const corner = document.querySelector('cropper-handle[action="se-resize"]')!
  const { x, y } = corner.getBoundingClientRect()
  pull([x, y], [x + 500, y + 500], corner)
  expect(await look(await cropping.save())).toBe('200 × 400: blue red white green')
  pull([x, y], [x - 150, y - 300], corner)
  expect(await look(await cropping.save())).toMatch(/: blue blue blue blue$/)
})

test.each([
  ['after the photo is loaded', false],
  ['before the photo is loaded', true],
])('covering the page for a while changes nothing: %s', async (_, isEarly) => {
  const { cropping, room } = layOut(await photo())
  if (!isEarly) await cropping.ready
  room.style.display = 'none'
  await cropping.ready
  await wait(100)
  room.style.display = 'block'
  await wait(100)
  expect(await look(await cropping.save())).toBe('200 × 400: blue red white green')
  expect(document.querySelector('cropper-selection')!.getBoundingClientRect().height).toBe(560)
})

test('a long screenshot keeps its width', async () => {
  const long = new OffscreenCanvas(800, 12_000)
  long.getContext('2d')
  const cropping = await open(await long.convertToBlob({ type: 'image/jpeg' }))
  const saved = await createImageBitmap(await cropping.save())
  expect([saved.width, saved.height]).toEqual([800, 12_000])
})

test('a file that is no picture is rejected', async () => {
  await expect(open(new Blob(['no picture'], { type: 'image/jpeg' }))).rejects.toThrow('load')
})
