/**
 * What `find` looks up by name: services, state and controllers of open pages, the topmost first. Each
 * class adds its own line beside itself.
 */
// oxlint-disable-next-line typescript/no-empty-interface
export interface Registered {}

type Name = keyof Registered

/** Optional hooks of what is provided. */
interface Life {
  onInit?(): unknown
  onClose?(): unknown
}

const makers = new Map<string, () => unknown>()
const instances = new Map<string, unknown>()
/** Instances that have ended, for pages that still look them up while they leave the screen. */
const retired = new Map<string, unknown>()
/** What open pages lend, the topmost page's last. */
const lent = new Map<string, unknown[]>()
/** Names being created, each needed by the one before it. */
const making: string[] = []

/** Registers how to create the instance of a name, which happens at its first look-up. */
export function provide<N extends Name>(name: N, make: () => Registered[N]): void {
  remove(name)
  makers.set(name, make)
}

export function find<N extends Name>(name: N): Registered[N] {
  const ofPage = lent.get(name)?.at(-1)
  if (ofPage !== undefined) return ofPage as Registered[N]
  if (!instances.has(name)) {
    if (retired.has(name)) return retired.get(name) as Registered[N]
    const instance = make(name) as Life
    // Stored before `onInit`, since what `onInit` looks up may look up this instance in turn.
    instances.set(name, instance)
    instance.onInit?.()
  }
  return instances.get(name) as Registered[N]
}

/** Undefined where `find` would create the instance. */
export function findIfPresent<N extends Name>(name: N): Registered[N] | undefined {
  return (lent.get(name)?.at(-1) ?? instances.get(name)) as Registered[N] | undefined
}

/**
 * Makes a page's instance available to others, above earlier ones of that name, until the returned
 * function is called.
 */
export function lend<N extends Name>(name: N, instance: Registered[N]): () => void {
  lent.set(name, [...(lent.get(name) ?? []), instance])
  return () => {
    const others = lent.get(name)!.filter((one) => one !== instance)
    if (others.length > 0) lent.set(name, others)
    else lent.delete(name)
  }
}

/** Closes the instance; the next look-up creates a new one. */
export function endInstance(name: Name): void {
  const instance = instances.get(name) as Life | undefined
  instances.delete(name)
  instance?.onClose?.()
}

/** Closes the instance. No new one is created until the name is provided again. */
export function retireInstance(name: Name): void {
  if (!instances.has(name)) return
  retired.set(name, instances.get(name))
  endInstance(name)
}

function make(name: Name): unknown {
  const maker = makers.get(name)
  if (!maker) throw new Error(`Nothing is provided under the name ${String(name)}.`)
  const first = making.indexOf(name)
  if (first >= 0) {
    const circle = [...making.slice(first), name].join(' → ')
    throw new Error(`These need each other to be made: ${circle}.`)
  }
  making.push(name)
  try {
    return maker()
  } finally {
    making.pop()
  }
}

function remove(name: Name): void {
  endInstance(name)
  retired.delete(name)
  makers.delete(name)
}
