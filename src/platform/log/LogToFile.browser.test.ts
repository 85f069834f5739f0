import { beforeEach, expect, test } from 'vitest'
import { provide, find } from '@/core/registry'
import { ConsoleOutput, isLogRead } from './ConsoleOutput'
import { Logger } from './Logger'
import { LogToFile } from './LogToFile'

const LINE = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d: /

beforeEach(async () => {
  provide('LogToFile', () => new LogToFile())
  await find('LogToFile').delete()
})

test('each line of a block is a line of the file, which is written only while it is switched on', async () => {
  const file = find('LogToFile')
  const logger = new Logger(ConsoleOutput, isLogRead)
  logger.log('debug', 'before')
  file.enableLogToFile = true
  logger.log('debug', 'first\nsecond')
  logger.log('debug', 'third')
  file.enableLogToFile = false
  logger.log('debug', 'after')

  const lines = (await (await file.read())!.text()).trim().split('\n')
  expect(lines.every((line) => LINE.test(line))).toBe(true)
  const messages = lines.filter((line) => line.includes('🐛')).map((line) => line.split('🐛 ')[1])
  expect(messages).toEqual(['first', 'second', 'third'])
  await file.delete()
  expect(await file.read()).toBeUndefined()
})
