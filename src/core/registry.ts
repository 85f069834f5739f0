/**
 * What there is one of: state and services, each under its name. Everything else is a function.
 * Each class adds its own line, next to itself.
 */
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
/** What open pages lend, the uppermost page's last. */
const lent = new Map<string, unknown[]>()
/** What is being made now, each for the one before it. */
const making: string[] = []

/** Says how the one instance of a name is made. It is made when it is first looked for. */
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
    // Kept before it starts, so that what it looks up may look back at it.
    instances.set(name, instance)
    instance.onInit?.()
  }
  return instances.get(name) as Registered[N]
}

/** For callers that act only when something is there already. */
export function findIfPresent<N extends Name>(name: N): Registered[N] | undefined {
  return (lent.get(name)?.at(-1) ?? instances.get(name)) as Registered[N] | undefined
}

/**
 * Lets others find an instance that a page makes and ends. Taken back, it uncovers what was found
 * before, as long as that is still lent.
 */
export function lend<N extends Name>(name: N, instance: Registered[N]): () => void {
  lent.set(name, [...(lent.get(name) ?? []), instance])
  return () => {
    const others = lent.get(name)!.filter((one) => one !== instance)
    if (others.length > 0) lent.set(name, others)
    else lent.delete(name)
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
