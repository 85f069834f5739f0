import { observable, runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { provide, type Registered } from '@/core/registry'
import { Outcome } from './Outcome'

const [plans, call] = [{ name: 'plans' }, { name: 'call' }]
const pages = observable.box<object>(plans, { deep: false })
const leave = vi.fn<() => void>()

function outcomeOn(page: object): Outcome {
  runInAction(() => pages.set(page))
  const outcome = new Outcome()
  outcome.onReady()
  return outcome
}

beforeEach(() => {
  vi.useFakeTimers()
  leave.mockClear()
  const navigator = {
    get page() {
      return pages.get()
    },
  }
  provide('Navigator', () => navigator as Registered['Navigator'])
})

test('only the first result counts, and none after the page has closed', () => {
  const outcome = outcomeOn(plans)
  expect([outcome.take(), outcome.take()]).toEqual([true, false])
  const late = outcomeOn(plans)
  late.onClose()
  expect(late.take()).toBe(false)
})

test('a covered page closes only once it is on top again', () => {
  outcomeOn(plans).leaveSoon(leave)
  runInAction(() => pages.set(call))
  vi.advanceTimersByTime(60_000)
  expect(leave).not.toHaveBeenCalled()
  runInAction(() => pages.set(plans))
  expect(leave).toHaveBeenCalledOnce()
})

test.each([0, 3000])("a page that was closed after %i ms doesn't close another one", (time) => {
  const outcome = outcomeOn(plans)
  outcome.leaveSoon(leave)
  runInAction(() => pages.set(call))
  vi.advanceTimersByTime(time)
  outcome.onClose()
  runInAction(() => pages.set(plans))
  vi.advanceTimersByTime(60_000)
  expect(leave).not.toHaveBeenCalled()
})
