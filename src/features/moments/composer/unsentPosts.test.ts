import 'fake-indexeddb/auto'
import { beforeEach, expect, test } from 'vitest'
import { accountScope } from '@/core/accountScope'
import { find, provide } from '@/core/registry'
import { HiveHelper } from '@/platform/boxes/HiveHelper'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { SharedPreferences } from '@/platform/settings/SharedPreferences'
import { openUnsentPosts, prepareUnsentPosts, type UnsentPost } from './unsentPosts'

const post: UnsentPost = { id: 7, files: [], isVideo: false, content: 'Kite day', roleIds: [1] }

/** Reads the posts as the next start of the app does. */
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
])("%s the user's unsent posts, and keeps those of others", async (_, left, prepare) => {
  prepare()
  await accountScope.close()
  expect(await stored('anna.berg')).toEqual(left)
  expect(await stored('ben.berg')).toEqual([post])
})
