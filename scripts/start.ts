import { createServer } from 'vite'
import { introduce } from '../local-cloud/introduce'
import { LocalCloud } from '../local-cloud/LocalCloud'
import { parseEnvironment } from '../src/platform/environment'
import { readEnvironment } from './readEnvironment'

const environment = readEnvironment()
const localHost = parseEnvironment(environment).get('CLOUD_LOCAL_HOST')

// Real servers in .env need no local cloud.
const cloud = localHost ? await startCloud(localHost) : undefined
// Vite takes the next free port when this one is taken.
const app = await createServer({ server: { port: 5173 }, logLevel: 'warn' })
await app.listen()

const address = app.resolvedUrls!.local[0]!
console.log(`\nThe app runs at ${address}. Ctrl-C ends it.`)
// Browsers store data by host name, and all of these lead to the same server.
const phones = ['anna', 'ben'].map((name) => address.replace('127.0.0.1', `${name}.localhost`))
console.log(`Any other name makes a phone of its own: ${phones.join(', ')}`)
if (cloud) introduce(cloud)
const end = async () => {
  await Promise.all([app.close(), cloud?.stop()])
  process.exit()
}
process.once('SIGINT', () => void end()).once('SIGTERM', () => void end())

/** Uses a free port if another local cloud has the usual one, and tells the app. */
async function startCloud(host: string): Promise<LocalCloud> {
  try {
    return await LocalCloud.start({ port: Number(host.split(':')[1]) })
  } catch (error) {
    if ((error as { code?: string }).code !== 'EADDRINUSE') throw error
    const elsewhere = await LocalCloud.start()
    process.env.APP_ENVIRONMENT = environment.replaceAll(host, new URL(elsewhere.url).host)
    return elsewhere
  }
}
