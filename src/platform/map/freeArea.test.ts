import { expect, test } from 'vitest'
import { freeArea, type MapArea } from './freeArea'

const area = (left: number, top: number, right: number, bottom: number): MapArea => ({
  left,
  top,
  right,
  bottom,
})
const map = area(0, 0, 390, 700)
const post = area(10, 10, 380, 245)
const panel = area(0, 489, 390, 700)
const buttons = area(322, 572, 370, 680)

test.each([
  ['nothing', [], map],
  ['a card at the top', [post], area(0, 245, 390, 700)],
  ['a panel at the bottom', [panel], area(0, 0, 390, 489)],
  [
    'buttons in a corner, with more room beside them than above',
    [buttons, post],
    area(0, 245, 322, 700),
  ],
  ['a card and a panel', [panel, post], area(0, 245, 390, 489)],
  ['something outside', [area(0, 700, 390, 911)], map],
  ['a panel over all of it', [area(0, -1, 390, 701)], map],
])('a map under %s', (_, covers, free) => {
  expect(freeArea(map, covers)).toEqual(free)
})
