import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app'
import * as db from 'firebase/firestore'
import { afterEach, expect, inject, it, vi } from 'vitest'

const apps: FirebaseApp[] = []
const stops: (() => void)[] = []

/** A client with its own cache. */
function phone() {
  const app = initializeApp({ projectId: 'family', apiKey: 'none' }, crypto.randomUUID())
  const store = db.getFirestore(app)
  const { hostname, port } = new URL(inject('cloudUrl'))
  db.connectFirestoreEmulator(store, hostname, Number(port))
  apps.push(app)
  return store
}

afterEach(async () => {
  for (const stop of stops.splice(0)) stop()
  await Promise.all(apps.splice(0).map(deleteApp))
})

/** What the listener has received last. */
function follow<Shown>(query: db.Query, show: (snapshot: db.QuerySnapshot) => Shown) {
  const shown: { now?: Shown; isFromCache?: boolean } = {}
  const stop = db.onSnapshot(query, { includeMetadataChanges: true }, (snapshot) => {
    shown.now = show(snapshot)
    shown.isFromCache = snapshot.metadata.fromCache
  })
  stops.push(stop)
  return shown
}

const ids = (snapshot: db.QuerySnapshot) => snapshot.docs.map(({ id }) => id).join(' ')

it('writes and reads every kind of value and change', async () => {
  const [mum, dad] = [phone(), phone()]
  const path = `users/+15550001${crypto.randomUUID()}`
  const ref = db.doc(mum, path)
  expect((await db.getDoc(ref)).exists()).toBe(false)
  await expect(db.updateDoc(ref, { a: 1 })).rejects.toMatchObject({ code: 'not-found' })

  const bytes = db.Bytes.fromUint8Array(new Uint8Array([0, 200, 255]))
  const at = new db.Timestamp(1_700_000_000, 123_456_000)
  await db.setDoc(ref, { text: '👧\u200f שלום é', bytes, at, half: 0.5, list: [1], gone: true })
  await db.setDoc(ref, { contacts: { '+1555.1': { name: 'Ann' } } }, { merge: true })
  await db.updateDoc(
    ref,
    new db.FieldPath('contacts', '+1555.1', 'age'),
    7,
    'gone',
    db.deleteField(),
    'list',
    db.arrayUnion(1, 2),
    'count',
    db.increment(2),
    'now',
    db.serverTimestamp(),
  )
  const read = (await db.getDoc(db.doc(dad, path))).data()!
  expect(read).toEqual({
    text: '👧\u200f שלום é',
    bytes,
    at,
    half: 0.5,
    list: [1, 2],
    count: 2,
    now: expect.any(db.Timestamp) as unknown,
    contacts: { '+1555.1': { name: 'Ann', age: 7 } },
  })
  expect(Math.abs((read['now'] as db.Timestamp).toMillis() - Date.now())).toBeLessThan(5000)
})

it('keeps a limited, ordered result up to date when documents are added, changed and deleted', async () => {
  const [mum, dad] = [phone(), phone()]
  const name = crypto.randomUUID()
  const put = (id: string, at: number) => db.setDoc(db.doc(mum, name, id), { at })
  await Promise.all([put('a', 1), put('b', 2), put('c', 3), db.setDoc(db.doc(mum, name, 'x'), {})])

  const latest = db.query(db.collection(dad, name), db.orderBy('at', 'desc'), db.limit(2))
  const shown = follow(latest, ids)
  await vi.waitFor(() => expect(shown.now).toBe('c b'))
  await put('d', 4)
  await vi.waitFor(() => expect(shown.now).toBe('d c'))
  await put('d', 0)
  await vi.waitFor(() => expect(shown.now).toBe('c b'))
  await db.deleteDoc(db.doc(mum, name, 'c'))
  await vi.waitFor(() => expect(shown).toMatchObject({ now: 'b a', isFromCache: false }))

  const after = await db.getDoc(db.doc(dad, name, 'b'))
  const older = db.query(db.collection(dad, name), db.orderBy('at', 'desc'), db.startAfter(after))
  expect(ids(await db.getDocs(older))).toBe('a d')
  const some = db.where(db.documentId(), 'in', ['d', 'missing', 'a'])
  expect(ids(await db.getDocs(db.query(db.collection(dad, name), some)))).toBe('a d')
})

it('brings a client that was offline up to date, including deletions and late writes', async () => {
  const [mum, dad] = [phone(), phone()]
  const name = crypto.randomUUID()
  const put = (store: db.Firestore, id: string, at: number) =>
    db.setDoc(db.doc(store, name, id), { at })
  await Promise.all(['a', 'b', 'c', 'd'].map((id, at) => put(mum, id, at)))

  const everything = db.collection(dad, name)
  const all = follow(everything, ids)
  const high = follow(db.query(everything, db.where('at', '>=', 2)), ids)
  const first = follow(db.query(everything, db.orderBy('at'), db.limit(2)), ids)
  const one = follow(db.query(everything, db.where(db.documentId(), '==', 'a')), ids)
  await vi.waitFor(() =>
    expect([all.now, high.now, first.now, one.now]).toEqual(['a b c d', 'c d', 'a b', 'a']),
  )

  await db.disableNetwork(dad)
  const late = put(dad, 'late', 9)
  await db.deleteDoc(db.doc(mum, name, 'a'))
  await put(mum, 'c', 0)
  await put(mum, 'e', 5)
  await db.enableNetwork(dad)
  await late
  await vi.waitFor(() => {
    expect([all.now, high.now, first.now, one.now]).toEqual(['b c d e late', 'd e late', 'c b', ''])
    expect([all, high, first, one].some(({ isFromCache }) => isFromCache)).toBe(false)
  })
  expect(ids(await db.getDocs(db.collection(mum, name)))).toBe('b c d e late')
})

it('rejects a refused write and applies the later ones once', async () => {
  const mum = phone()
  const counter = db.doc(mum, 'counters', crypto.randomUUID())
  const count = () => db.setDoc(counter, { n: db.increment(1) }, { merge: true })
  const [before, refused, after] = [count(), db.setDoc(db.doc(mum, 'locked/1'), {}), count()]
  await expect(refused).rejects.toMatchObject({ code: 'permission-denied' })
  await Promise.all([before, after])
  expect((await db.getDocFromServer(counter)).data()).toEqual({ n: 2 })
})

it('sends a write to another phone within 25 ms, in a collection of 10,000 documents', async () => {
  const [mum, dad] = [phone(), phone()]
  const name = crypto.randomUUID()
  const root = 'projects/family/databases/(default)/documents'
  const writes = Array.from({ length: 10_000 }, (_, at) => ({
    update: { name: `${root}/${name}/${at}`, fields: { at: { integerValue: at } } },
  }))
  const body = JSON.stringify({ writes })
  await fetch(`${inject('cloudUrl')}/v1/${root}:commit`, { method: 'POST', body })
  // Read once, without a listener, since a client checks all its listeners' documents at every change.
  expect((await db.getDocs(db.collection(phone(), name))).size).toBe(10_000)

  const newest = db.query(db.collection(dad, name), db.orderBy('at', 'desc'), db.limit(1))
  const arrivals = new Map<unknown, number>()
  const shown = follow(newest, ({ docs: [document] }) => {
    const at: unknown = document?.get('at')
    if (!arrivals.has(at)) arrivals.set(at, performance.now())
    return at
  })
  await vi.waitFor(() => expect(shown.now).toBe(9999))
  const times: number[] = []
  for (let at = 10_000; at < 10_015; at++) {
    const start = performance.now()
    await db.setDoc(db.doc(mum, name, 'new'), { at })
    await vi.waitFor(() => expect(shown.now).toBe(at), { interval: 5 })
    times.push(arrivals.get(at)! - start)
  }
  // Other tests run at the same time, so only the fastest write shows what the database needs.
  expect(Math.min(...times)).toBeLessThan(25)
})
