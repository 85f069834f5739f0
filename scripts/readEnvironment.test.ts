import { expect, test, vi } from 'vitest'
import { completed } from './readEnvironment'

const example = 'CLOUD_LOCAL_HOST=127.0.0.1:8400\nNEWER_URL=ws://127.0.0.1:8400/newer\n'

test('an older file gets what came later, for its own local cloud', () => {
  const text = completed('CLOUD_LOCAL_HOST=127.0.0.1:9000', example)
  expect(text.split('\n')).toContain('NEWER_URL=ws://127.0.0.1:9000/newer')
})

test('a file for real servers is told what it lacks, and led to no local one', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const real = 'CLOUD_LOCAL_HOST='
  expect(completed(real, example)).toBe(real)
  expect(warn.mock.calls[0]![0]).toContain('NEWER_URL')
})
