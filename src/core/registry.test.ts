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

test('`find` returns what the topmost open page lends, and the provided instance once no page lends one', () => {
  const found = () => findIfPresent('FirstThing')?.name
  find('FirstThing')
  const takeLowerBack = lend('FirstThing', { name: 'lower page' })
  const takeUpperBack = lend('FirstThing', { name: 'upper page' })
  expect(found()).toBe('upper page')
  // The lower page may close first. Its instance must not be found again.
  takeLowerBack()
  expect(found()).toBe('upper page')
  takeUpperBack()
  expect(found()).toBe('the only one')
})

test('two classes that need each other cause an error that names both', () => {
  const needing = (other: 'FirstThing' | 'SecondThing') => () => ({ name: find(other).name })
  provide('FirstThing', needing('SecondThing'))
  provide('SecondThing', needing('FirstThing'))
  expect(() => find('FirstThing')).toThrow('FirstThing → SecondThing → FirstThing')
  provide('SecondThing', () => ({ name: 'second' }))
  expect(find('FirstThing').name).toBe('second')
})
