import type { CDPSession } from 'playwright-core'

/** In milliseconds since the page began; `Performance.enable` comes first. */
export async function scriptTime(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics')
  return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value
}
