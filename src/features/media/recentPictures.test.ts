import { autorun } from 'mobx'
import { expect, onTestFinished, test, vi } from 'vitest'
import { recentPictures, rememberPicture } from './recentPictures'

test('the last chosen picture comes first, and none appears twice', () => {
  const warn = vi.spyOn(console, 'warn')
  onTestFinished(autorun(() => recentPictures.length))
  for (const name of ['beach.jpg', 'cake.jpg', 'beach.jpg'])
    rememberPicture(new File([], name, { lastModified: 1 }))
  expect(recentPictures.map(({ name }) => name)).toEqual(['beach.jpg', 'cake.jpg'])
  expect(warn).not.toHaveBeenCalled()
})
