import 'fake-indexeddb/auto'
import { beforeEach, expect, test } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { find, provide } from '@/core/registry'
import { HiveHelper } from '@/platform/boxes/HiveHelper'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { SharedPreferences } from '@/platform/settings/SharedPreferences'
import { openUnsentPosts, prepareUnsentPosts, type UnsentPost } from './unsentPosts'

const post: UnsentPost = { id: 7, files: [], isVideo: false, content: 'Kite day', roleIds: [1] }

/** As the next start of the app finds it. */
async function stored(username: string) {
  provide('HiveHelper', () => new HiveHelper())
  return (await openUnsentPosts(username)).posts.values
}

beforeEach(async () => {
  await signedInApp()
  const sharedPreferences = await SharedPreferences.open()
  Object.assign(find('LocalStorage'), { sharedPreferences })
  provide('HiveHelper', () => new HiveHelper())
  accountScope.resume()
  await prepareUnsentPosts()
  for (const username of ['anna.berg', 'ben.berg'])
    await (await openUnsentPosts(username)).posts.put(post.id, post)
})

test.each([
  ['signing out keeps', [post], () => {}],
  ['deleting the account deletes', [], () => accountScope.eraseWhenClosing()],
])("%s an author's unsent posts, and nobody else's go", async (_, left, prepare) => {
  prepare()
  await accountScope.close()
  expect(await stored('anna.berg')).toEqual(left)
  expect(await stored('ben.berg')).toEqual([post])
})
