import { expect, test } from 'vitest'
import { fillFrame, pullFrame, type Area } from './areas'

const area = (x: number, y: number, width: number, height: number): Area => ({
  x,
  y,
  width,
  height,
})
const limits = area(0, 0, 300, 400)

test.each([
  ['free, the corner is pulled out', area(100, 100, 300, 400), false, area(100, 100, 200, 300)],
  ['free, one side is pulled out', area(100, 100, 300, 100), false, area(100, 100, 200, 100)],
  ['free, pulled to the left', area(-50, 100, 250, 100), false, area(0, 100, 200, 100)],
  ['square, stopped by the nearer edge', area(100, 100, 250, 250), true, area(100, 100, 200, 200)],
  [
    'square, one side pulled, so that it grows both ways',
    area(100, -50, 400, 400),
    true,
    area(100, 50, 200, 200),
  ],
  ['inside nothing changes', area(100, 100, 150, 120), false, area(100, 100, 150, 120)],
])('a frame stops at the edge: %s', (_, next, isFixed, held) => {
  expect(pullFrame(next, area(100, 100, 100, 100), limits, isFixed)).toEqual(held)
})

test.each([
  ['moved too far', area(150, 0, 600, 400), area(100, 0, 600, 400)],
  ['moved too far the other way', area(-500, -50, 600, 400), area(-300, -50, 600, 400)],
  ['made too small', area(150, 150, 100, 100), area(100, 100, 200, 200)],
  ['moved within its limits', area(-100, -20, 600, 500), area(-100, -20, 600, 500)],
])('a photo fills its frame: %s', (_, photo, held) => {
  expect(fillFrame(photo, area(100, 100, 200, 200))).toEqual(held)
})
