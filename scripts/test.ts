import { spawn } from 'node:child_process'

/** The checks run in parallel; the tests follow, since some use the built app. */
const steps: string[][][] = [
  [
    ['tsc', '--noEmit'],
    ['oxlint', '--type-aware', '--deny-warnings'],
    ['oxfmt', '--check', '.'],
    ['vite', 'build', '--logLevel', 'warn'],
  ],
  [['vitest', 'run', ...process.argv.slice(2)]],
]

for (const step of steps) {
  const codes = await Promise.all(step.map(run))
  if (codes.some((code) => code !== 0)) process.exit(1)
}

function run([program = '', ...words]: string[]): Promise<number> {
  const start = performance.now()
  return new Promise((resolve) => {
    const child = spawn(`node_modules/.bin/${program}`, words, { stdio: 'inherit' })
    child.on('close', (code) => {
      const seconds = ((performance.now() - start) / 1000).toFixed(1)
      console.log(`${code === 0 ? '✓' : '✗'} ${program} ${words[0]} (${seconds} s)`)
      resolve(code ?? 1)
    })
  })
}
