import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import type { QuiroMomentsService } from '../QuiroMomentsService'
import { Posts } from '../posts/Posts'
import { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { Audience } from './Audience'

const family = [{ role: 'FAMILY' }]
const friend = { role: 'FRIENDS' }

test.each([
  [family, 0, '0 people'],
  [family, 1, '1 user'],
  [family, 2, '2 people'],
  [[], 0, ''],
])('with the roles %j, an audience of %i is called “%s”', (roleList, count, text) => {
  provide('Posts', () => ({ roleList, getUserRoleList: async () => {}, get() {} }) as never)
  const approvedList = [friend, ...Array.from({ length: count }, () => family[0])]
  provide('ContactListController', () => ({ approvedList }) as never)
  expect(new Audience().peopleText).toBe(text)
})

test('the audience of a post follows a change on another phone until the user chooses one', async () => {
  const post = (viewrole: string) => QuiroMomentsModel.create({ id: 7, viewrole })
  const getPostDetails = async () => ({ dataList: [post('1')], success: true })
  provide('QuiroMomentsService', () => ({ getPostDetails }) as unknown as QuiroMomentsService)
  const posts = new Posts()
  posts.getUserRoleList = async () => []
  provide('Posts', () => posts)
  posts.take([post('1,2,3')])
  const audience = new Audience(post('1,2,3'))
  expect(audience).toMatchObject({ roleIndex: 2, isChanged: false })
  await expect.poll(() => audience.roleIndex).toBe(0)
  expect(audience.isChanged).toBe(false)
  audience.choose(1)
  expect(audience).toMatchObject({ roleIndex: 1, isChanged: true })
})
