import type { CDPSession } from 'playwright-core'

/** The time that a page has spent in scripts so far, in ms. Send `Performance.enable` first. */
export async function scriptTime(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics')
  return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value
}
