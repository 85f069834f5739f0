/** What can be looked up by type. Each class adds its own line, next to itself. */
// oxlint-disable-next-line typescript/no-empty-interface
export interface Registered {}

type Name = keyof Registered

/** What a long-lived object may want to do when it comes and when it goes. */
interface Life {
  onInit?(): unknown
  onClose?(): unknown
}

const makers = new Map<string, () => unknown>()
const instances = new Map<string, unknown>()
/** What has ended while pages on their way off the screen still look it up. */
const retired = new Map<string, unknown>()

/** Says how the one instance of a name is made. It is made when it is first looked for. */
export function provide<N extends Name>(name: N, make: () => Registered[N]): void {
  remove(name)
  makers.set(name, make)
}

export function find<N extends Name>(name: N): Registered[N] {
  if (!instances.has(name)) {
    if (retired.has(name)) return retired.get(name) as Registered[N]
    const make = makers.get(name)
    if (!make) throw new Error(`Nothing is provided under the name ${String(name)}.`)
    const instance = make() as Life
    // Kept before it starts, so that what it looks up may look back at it.
    instances.set(name, instance)
    instance.onInit?.()
  }
  return instances.get(name) as Registered[N]
}

/** For callers that act only when something is there already. */
export function findIfPresent<N extends Name>(name: N): Registered[N] | undefined {
  return instances.get(name) as Registered[N] | undefined
}

/** Lets others find an instance that somebody else makes and ends, as a page does. */
export function lend<N extends Name>(name: N, instance: Registered[N]): () => void {
  instances.set(name, instance)
  return () => {
    if (instances.get(name) === instance) instances.delete(name)
  }
}

/** Ends the instance; the next look-up makes a new one. */
export function endInstance(name: Name): void {
  const instance = instances.get(name) as Life | undefined
  instances.delete(name)
  instance?.onClose?.()
}

/** Ends the instance, and makes no other one until the name is provided anew. */
export function retireInstance(name: Name): void {
  if (!instances.has(name)) return
  retired.set(name, instances.get(name))
  endInstance(name)
}

function remove(name: Name): void {
  endInstance(name)
  retired.delete(name)
  makers.delete(name)
}
