// Runs first, also on an old Node and without installed packages.
'use strict'

const { spawn, spawnSync } = require('child_process')
const { existsSync, readFileSync } = require('fs')
const { join } = require('path')

const root = join(__dirname, '..')
const [task, ...rest] = process.argv.slice(2)

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19))
  stop(`This needs Node 20.19 or newer; this is Node ${process.versions.node}.`)

installPackages()
if (task === 'test' || task === 'bench') process.env.CHROMIUM_PATH = findChromium()
if (task === 'test' && !findProgram(['openssl'], 'openssl'))
  stop('The tests need openssl, which makes the certificate of a phone.')

const child = spawn(
  process.execPath,
  [join(root, 'node_modules/tsx/dist/cli.mjs'), join(root, 'scripts', `${task}.ts`), ...rest],
  { cwd: root, stdio: 'inherit' },
)
child.on('exit', (status) => process.exit(status === null ? 1 : status))
// Ctrl-C reaches the child by itself, `kill` doesn't.
process.on('SIGINT', () => {}).on('SIGTERM', () => child.kill())

/** Skipped when the packages are there, however they were installed. */
function installPackages() {
  if (hasPackages()) return
  console.log('Installing packages …')
  const { status } = run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
  if (status !== 0) stop('The packages could not be installed; npm says why above.')
}

/** npm writes this file once all packages are there. Optional ones for other systems are missing. */
function hasPackages() {
  const note = join(root, 'node_modules/.package-lock.json')
  if (!existsSync(note)) return false
  const installed = packagesIn(note)
  const wanted = packagesIn(join(root, 'package-lock.json'))
  return Object.keys(wanted).every((path) => {
    const { version, optional } = wanted[path]
    return path === '' || (installed[path] ? installed[path].version === version : optional)
  })
}

function packagesIn(lockFile) {
  return JSON.parse(readFileSync(lockFile, 'utf8')).packages
}

function findChromium() {
  const names = [process.env.CHROMIUM_PATH, 'chromium', 'chromium-browser', 'google-chrome']
  return (
    findProgram(names.filter(Boolean), 'chromium') ||
    stop('The tests need Chromium: install it, or name its program in the variable CHROMIUM_PATH.')
  )
}

/** Installs Debian's package if none of these programs is found. */
function findProgram(names, debianPackage) {
  const find = () => names.map(whereIs).find(Boolean)
  const found = find()
  if (found || !whereIs('apt-get') || !process.getuid || process.getuid() !== 0) return found
  console.log(`Installing ${debianPackage} for the tests …`)
  run('apt-get', ['update', '-qq'])
  run('apt-get', ['install', '-qq', '-y', debianPackage])
  return find()
}

function whereIs(name) {
  const { stdout } = spawnSync('sh', ['-c', 'command -v "$0"', name], { encoding: 'utf8' })
  return stdout && stdout.trim()
}

function run(command, words) {
  return spawnSync(command, words, { cwd: root, stdio: 'inherit' })
}

function stop(sentence) {
  console.error(sentence)
  process.exit(1)
}
