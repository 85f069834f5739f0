import { parseArgs } from 'node:util'
import { introduce } from './introduce'
import { LocalCloud } from './LocalCloud'

const { values } = parseArgs({ options: { port: { type: 'string', default: '8400' } } })
const port = Number(values.port)

try {
  const cloud = await LocalCloud.start({ port })
  console.log(`The local cloud runs at ${cloud.url}.`)
  introduce(cloud)

  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => void cloud.stop().then(() => process.exit()))
  }
} catch (error) {
  const isTaken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE'
  console.error(
    isTaken
      ? `Port ${port} is taken: stop what runs there, or choose another one with --port.`
      : error,
  )
  process.exit(1)
}
