import { beforeEach, expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { Logger } from '@/platform/log/Logger'
import { StatePaginationController } from './StatePaginationController'

const refused = () => {
  throw new Error('No line')
}

/** Answers the pages one after the other and notes which were asked for. */
class Numbers extends StatePaginationController<number> {
  readonly asked: number[] = []

  constructor(private readonly answers: (() => number[] | Promise<number[]>)[]) {
    super()
  }

  async loadData(pageNum = 1): Promise<number[]> {
    this.asked.push(pageNum)
    return this.answers.shift()?.() ?? []
  }
}

beforeEach(() => provide('Logger', () => new Logger(() => {})))

test('a second page that fails keeps the first and is asked for again', async () => {
  const numbers = new Numbers([() => [1, 2], refused, () => [3], () => []])
  await numbers.initData()
  await numbers.loadNextPage()
  expect(numbers).toMatchObject({ list: [1, 2], viewState: 'idle', hasFailed: true })
  await numbers.loadNextPage()
  await numbers.loadNextPage()
  expect(numbers.asked).toEqual([1, 2, 2, 3])
  expect(numbers).toMatchObject({ list: [1, 2, 3], noMoreData: true, hasFailed: false })
})

test('a first page that fails ends in the error state, and the next try is clean', async () => {
  const numbers = new Numbers([refused, () => [1]])
  await numbers.initData()
  expect(numbers.viewState).toBe('error')
  await numbers.initData()
  expect(numbers).toMatchObject({ viewState: 'idle', list: [1] })
})

test('an empty list is empty, not an error', async () => {
  const numbers = new Numbers([() => []])
  await numbers.initData()
  expect(numbers.viewState).toBe('empty')
})

test('a pull during a load does not load twice', async () => {
  const numbers = new Numbers([
    () => new Promise((resolve) => setTimeout(() => resolve([1]), 5)),
    () => [2],
  ])
  await Promise.all([numbers.refreshList(), numbers.refreshList(), numbers.loadNextPage()])
  expect(numbers.asked).toEqual([1])
})

test('a failure that the server explained shows its message', async () => {
  const numbers = new Numbers([])
  numbers.loadData = async () => {
    numbers.viewState = 'error'
    numbers.errorMessage = ResponseEntity.failure('Closed', 400).message
    return []
  }
  await numbers.initData()
  expect(numbers).toMatchObject({ viewState: 'error', errorMessage: 'Closed' })
})
