import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

/** How an Android shell describes a plug-in to the app. */
interface PluginHeader {
  name: string
  methods: { name: string; rtype: 'promise' | 'callback' }[]
}

/** Every plug-in has these methods, even if its own code doesn't mention them. */
const inherited = [
  { name: 'addListener', rtype: 'callback' },
  ...['removeListener', 'removeAllListeners', 'checkPermissions', 'requestPermissions'].map(
    (name) => ({ name, rtype: 'promise' }) as const,
  ),
] as const

/** Read from the source code of the Android project's plug-ins, since it can't run here. */
export function pluginHeaders(): PluginHeader[] {
  const project = readFileSync('android/capacitor.settings.gradle', 'utf8')
  return [...project.matchAll(/'\.\.\/(node_modules\/[^']+)'/g)].flatMap(([, folder]) =>
    readdirSync(join(folder!, 'src/main'), { recursive: true, encoding: 'utf8' })
      .filter((file) => /\.(java|kt)$/.test(file))
      .flatMap((file) => headerOf(readFileSync(join(folder!, 'src/main', file), 'utf8'))),
  )
}

function headerOf(code: string): PluginHeader[] {
  const [, name] = /@CapacitorPlugin\(\s*(?:name\s*=\s*)?"(\w+)"/.exec(code) ?? []
  if (!name) return []
  const own = code.matchAll(/@PluginMethod(\([^)]*\))?[^{]*?(?:void|fun)\s+(\w+)\s*\(/g)
  const methods = [...own].map(([, kind = '', method]) => ({
    name: method!,
    rtype: kind.includes('CALLBACK') ? ('callback' as const) : ('promise' as const),
  }))
  const isNew = (one: { name: string }) => methods.every((method) => method.name !== one.name)
  return [{ name, methods: [...methods, ...inherited.filter(isNew)] }]
}
