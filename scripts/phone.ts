import { spawnSync } from 'node:child_process'
import { build } from 'vite'
import { dependencies } from '../package.json'
import { parseEnvironment } from '../src/platform/environment'
import { readEnvironment } from './readEnvironment'

const localHost = parseEnvironment(readEnvironment()).get('CLOUD_LOCAL_HOST')
await build({ logLevel: 'warn' })

/** The CLI needs a newer Node than the app, and the same version as the shell. */
const capacitor = ['-p', 'node@22', '-p', `@capacitor/cli@${dependencies['@capacitor/android']}`]
const sync = ['--yes', ...capacitor, 'cap', 'sync', 'android']
// Outside CI the CLI would send usage data to its makers.
const env = { ...process.env, CI: 'true' }
const { status } = spawnSync('npx', sync, { stdio: 'inherit', env })
if (status !== 0) process.exit(1)

console.log('\nThe release is in android/, which Android Studio opens.')
if (localHost) {
  const port = `tcp:${localHost.split(':')[1]}`
  console.warn(
    `Your .env points at the local cloud. A phone reaches it only by cable, after "adb reverse ${port} ${port}", and only in a debug build.`,
  )
}
