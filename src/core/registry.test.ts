import { beforeEach, expect, test } from 'vitest'
import { find, findIfPresent, lend, provide } from './registry'

interface Thing {
  name: string
}

declare module './registry' {
  interface Registered {
    FirstThing: Thing
    SecondThing: Thing
  }
}

beforeEach(() => provide('FirstThing', () => ({ name: 'the only one' })))

test('what a page lends covers what was there, until the last page has gone', () => {
  const found = () => findIfPresent('FirstThing')?.name
  find('FirstThing')
  const takeLowerBack = lend('FirstThing', { name: 'lower page' })
  const takeUpperBack = lend('FirstThing', { name: 'upper page' })
  expect(found()).toBe('upper page')
  // The lower page may close first; it must not come back.
  takeLowerBack()
  expect(found()).toBe('upper page')
  takeUpperBack()
  expect(found()).toBe('the only one')
})

test('two that need each other are named, and can be made once the circle is broken', () => {
  const needing = (other: 'FirstThing' | 'SecondThing') => () => ({ name: find(other).name })
  provide('FirstThing', needing('SecondThing'))
  provide('SecondThing', needing('FirstThing'))
  expect(() => find('FirstThing')).toThrow('FirstThing → SecondThing → FirstThing')
  provide('SecondThing', () => ({ name: 'second' }))
  expect(find('FirstThing').name).toBe('second')
})
