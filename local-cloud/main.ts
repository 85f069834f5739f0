import { parseArgs } from 'node:util'
import { LocalCloud } from './LocalCloud'
import { sampleSignIns } from './sampleSignIns'

const { values } = parseArgs({ options: { port: { type: 'string', default: '8400' } } })
const port = Number(values.port)

try {
  const cloud = await LocalCloud.start({ port })
  console.log(`The local cloud runs at ${cloud.url}. Accounts to sign in with:`)
  console.log(sampleSignIns(cloud.family.adults))
  console.log(`Watches and other devices to link: ${cloud.url}/boxes`)
  cloud.codes.showOnConsole()
  // One marker on the map moves, for whoever looks.
  cloud.watches.walk('860000000000011')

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
