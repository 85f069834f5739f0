import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'

/** Runs these tests as a project of their own, and returns the exit code and the last line. */
function run(tests: string): [exitCode: number | null, lastLine: string | undefined] {
  const root = mkdtempSync(join(tmpdir(), 'retried-'))
  onTestFinished(() => rmSync(root, { recursive: true }))
  const reporter = JSON.stringify(join(import.meta.dirname, 'RetriedTests.ts'))
  const config = `import { RetriedTests } from ${reporter}
    export default { test: { globals: true, retry: 1, reporters: ['default', new RetriedTests()] } }`
  writeFileSync(join(root, 'vitest.config.ts'), config)
  writeFileSync(join(root, 'some.test.js'), `let tries = 0\n${tests}`)
  const words = ['node_modules/vitest/vitest.mjs', 'run', '--root', root]
  const { status, stdout } = spawnSync(process.execPath, words, { encoding: 'utf8' })
  return [status, stdout.trim().split('\n').at(-1)]
}

test('a test that passes at its second try is named at the end, and one that never passes fails the run', () => {
  const late = `test('late', () => expect(++tries).toBe(2))`
  const named = '- some.test.js > late'
  expect(run(late)).toEqual([0, named])
  expect(run(`${late}\ntest('never', () => expect(1).toBe(2))`)).toEqual([1, named])
})
