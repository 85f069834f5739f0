import { copyFileSync, existsSync, readFileSync } from 'node:fs'
import { createServer } from 'vite'
import { LocalCloud } from '../local-cloud/LocalCloud'
import { parseEnvironment } from '../src/platform/environment'

/** The child who walks through the town, so that something moves on the map. */
const WALKER = '860000000000011'
const APP_PORT = 5173

if (!existsSync('.env')) copyFileSync('.env.example', '.env')
const localHost = parseEnvironment(readFileSync('.env', 'utf8')).get('CLOUD_LOCAL_HOST')
const cloudPort = localHost && Number(localHost.split(':')[1])

try {
  // With real servers in .env there is nothing to stand in for.
  const cloud = cloudPort ? await LocalCloud.start({ port: cloudPort }) : undefined
  const app = await createServer({ server: { port: APP_PORT, strictPort: true }, logLevel: 'warn' })
  await app.listen()

  console.log(`\nThe app runs at http://127.0.0.1:${APP_PORT}/. Ctrl-C ends it.`)
  if (cloud) {
    console.log('\nSign in as')
    for (const { fullname, country, phoneNumber, password } of cloud.family.adults.slice(0, 3))
      console.log(
        `  ${fullname.padEnd(12)} ${country.padEnd(14)} ${phoneNumber.padEnd(14)} ${password}`,
      )
    cloud.watches.walk(WALKER)
  }
  const end = async () => {
    await Promise.all([app.close(), cloud?.stop()])
    process.exit()
  }
  process.once('SIGINT', () => void end()).once('SIGTERM', () => void end())
} catch (error) {
  const port = takenPort(error)
  console.error(port ? `Port ${port} is taken: stop what runs there and start again.` : error)
  process.exit(1)
}

function takenPort(error: unknown): number | undefined {
  const { code, message = '', port } = error as { code?: string; message?: string; port?: number }
  if (code === 'EADDRINUSE') return port
  return /already in use/.test(message) ? APP_PORT : undefined
}
