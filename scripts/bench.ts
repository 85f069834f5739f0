import { readdirSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import { resolve } from 'node:path'

/** One thing measured in turns with its floor, in the same run. */
export interface Measure {
  name: string
  /** Medians, in the unit that the name says. */
  ours: number
  floor: number
  /** How many times the floor is still good. */
  bar: number
}

const wanted = process.argv[2] ?? ''
let isGood = true
for (const file of readdirSync('bench').filter((name) => name.endsWith('.ts'))) {
  if (!file.includes(wanted)) continue
  const { default: run } = (await import(pathToFileURL(resolve('bench', file)).href)) as {
    default: () => Promise<Measure[]>
  }
  for (const { name, ours, floor, bar } of await run()) {
    const ratio = ours / floor
    isGood &&= ratio <= bar
    const figures = [ours, floor].map((value) => value.toFixed(1)).join(' against ')
    console.log(
      `${ratio <= bar ? '✓' : '✗'} ${name}: ${figures}, ratio ${ratio.toFixed(2)} (bar ${bar})`,
    )
  }
}
process.exit(isGood ? 0 : 1)
