import { when } from 'mobx'
import { expect, test, vi } from 'vitest'
import { Navigator } from './Navigator'
import type { RouteName } from './routes'

vi.mock('./routes', () => {
  const route = { page: 'Page', load: async () => ({ Page: () => null }) }
  return { routes: new Proxy({}, { get: () => route }) }
})

interface Drawn {
  entry: { name: RouteName }
}

/** Records the names of the pages that Ionic would hold. */
function attachPages(navigator: Navigator): RouteName[] {
  const pages: RouteName[] = []
  const nav = {
    push: async (_: unknown, { entry }: Drawn) => pages.push(entry.name),
    setRoot: async (_: unknown, { entry }: Drawn) => pages.splice(0, pages.length, entry.name),
    popTo: async (last: number) => pages.splice(last + 1),
    removeIndex: async (start: number, count: number) => pages.splice(start, count),
    getLength: async () => pages.length,
  }
  navigator.attach(nav as unknown as HTMLIonNavElement)
  return pages
}

test.each([
  ['goes', (navigator: Navigator) => navigator.back(), []],
  ['is left', (navigator: Navigator) => navigator.backBefore('/aboutPage'), []],
  ['is replaced', (navigator: Navigator) => navigator.replace('/myFamilyPage'), ['/myFamilyPage']],
] as const)(
  'a page that %s as soon as it is on top takes none below with it',
  async (_, leave, above) => {
    const navigator = new Navigator()
    const pages = attachPages(navigator)
    await navigator.replaceAll('/landingPage')
    for (const name of ['/settingsScreen', '/aboutPage', '/languagesPage'] as const)
      void navigator.open(name)
    await vi.waitFor(() => expect(pages).toHaveLength(4))
    const leaving = new Promise((resolve) => {
      when(
        () => navigator.current === '/aboutPage',
        () => resolve(leave(navigator)),
      )
    })
    await Promise.all([navigator.back(), leaving])
    expect(pages).toEqual(['/landingPage', '/settingsScreen', ...above])
    expect(navigator.current).toBe(pages.at(-1))
  },
)

test.each<[string, RouteName[]]>([
  ['as soon as it is ready', []],
  ['from under another page', ['/ChatPage']],
])('what was chosen reaches whoever asked, through two pages: %s', async (_, above) => {
  const navigator = new Navigator()
  const pages = attachPages(navigator)
  await navigator.replaceAll('/landingPage')
  const open = async (name: RouteName) => {
    const ended = (navigator.open as (name: RouteName) => Promise<unknown>)(name)
    await vi.waitFor(() => expect(pages.at(-1)).toBe(name))
    return { ended, page: navigator.page! }
  }
  const picker = await open('/AllinOneCameraGalleryImageVideoPicker')
  const editor = await open('/videoEditorPage')
  for (const name of above) await open(name)
  const passing = editor.ended.then((film) => navigator.withdraw(picker.page, film))
  await navigator.withdraw(editor.page, 'film')
  await passing
  expect(await picker.ended).toBe('film')
  await navigator.withdraw(editor.page, 'again')
  expect(pages).toEqual(['/landingPage', ...above])
  expect(navigator.current).toBe(pages.at(-1))
})

test.each<[string, RouteName[], RouteName[]]>([
  ['from the top', ['/aboutPage', '/addFriendsPage', '/sendRequestPage'], ['/aboutPage']],
  [
    'but none below another',
    ['/addFriendsPage', '/ChatPage', '/sendRequestPage'],
    ['/addFriendsPage', '/ChatPage'],
  ],
  ['from under another', ['/addFriendsPage', '/sendRequestPage', '/ChatPage'], ['/ChatPage']],
])('pages of one matter go together, %s', async (_, above, left) => {
  const navigator = new Navigator()
  const pages = attachPages(navigator)
  await navigator.replaceAll('/landingPage')
  for (const name of above) {
    void (navigator.open as (name: RouteName) => Promise<unknown>)(name)
    await vi.waitFor(() => expect(pages.at(-1)).toBe(name))
  }
  await navigator.backOver(['/addFriendsPage', '/sendRequestPage', '/searchUserPage'])
  expect(pages).toEqual(['/landingPage', ...left])
  expect(navigator.current).toBe(pages.at(-1))
})
