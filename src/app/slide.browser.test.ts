import { afterEach, expect, test } from 'vitest'
import { slide } from './slide'

afterEach(() => {
  document.dir = ''
  document.body.replaceChildren()
})

test.each([
  ['ltr', 'forward', 'comes from the right', 1, -1],
  ['ltr', 'back', 'leaves to the right', -1, 1],
  ['rtl', 'forward', 'comes from the left', -1, 1],
  ['rtl', 'back', 'leaves to the left', 1, -1],
] as const)('in %s, %s: the page above %s', async (dir, direction, _, entering, leaving) => {
  document.dir = dir
  const [enteringEl, leavingEl] = [0, 1].map(() => document.createElement('div'))
  document.body.append(enteringEl!, leavingEl!)
  const sides = () =>
    [enteringEl!, leavingEl!].map((page) =>
      Math.sign(new DOMMatrix(getComputedStyle(page).transform).e),
    )
  const animation = slide(document.body, {
    enteringEl,
    leavingEl,
    direction,
    baseEl: document.body,
  })
  animation.progressStart(true, 0.3)
  expect(sides()).toEqual([entering, leaving])
  // Ionic does the same when the animation ends.
  animation.destroy()
  expect(sides()).toEqual([0, 0])
})
