import { spawnSync } from 'node:child_process'
import { build } from 'vite'
import { dependencies } from '../package.json'
import { parseEnvironment } from '../src/platform/environment'
import { readEnvironment } from './readEnvironment'

const localHost = parseEnvironment(readEnvironment()).get('CLOUD_LOCAL_HOST')
await build({ logLevel: 'warn' })

/** It wants a newer Node than the rest, and has to fit the shell. */
const capacitor = ['-p', 'node@22', '-p', `@capacitor/cli@${dependencies['@capacitor/android']}`]
const sync = ['--yes', ...capacitor, 'cap', 'sync', 'android']
// On a terminal of a person's it would tell its makers how it is used.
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
