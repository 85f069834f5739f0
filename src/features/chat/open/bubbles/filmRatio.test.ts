import { expect, test } from 'vitest'
import { filmRatio } from './filmRatio'

test.each([
  ['{"width":640,"height":360}', 640 / 360],
  ['{"width":"360","height":"480"}', 0.75],
  ['{"width":640,"height":0}', undefined],
  ['{"width":null,"height":null}', undefined],
  ['{"width":1e9,"height":1}', undefined],
  ['null', undefined],
  ['nonsense', undefined],
  [undefined, undefined],
])('a video described by %s has the proportions %s', (information, ratio) => {
  expect(filmRatio(information)).toBe(ratio)
})
