import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { provide } from '@/core/registry'
import { HiveHelper } from '@/platform/boxes/HiveHelper'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { Posts } from '../posts/Posts'
import type { QuiroMomentsService } from '../QuiroMomentsService'
import { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { LatestPost } from './LatestPost'

test('a late response doesn’t bring back the post that was the latest before', async () => {
  const answers: ((id: number) => void)[] = []
  const getUserFeed = () =>
    new Promise((resolve) => {
      const answer = (id: number) => {
        const data = [{ id, creatortoken: 'ben' }]
        resolve(ResponseEntity.fromJson({ code: '1000', data }, QuiroMomentsModel.fromJson))
      }
      answers.push(answer)
    })
  provide('QuiroMomentsService', () => ({ getUserFeed }) as unknown as QuiroMomentsService)
  provide('HiveHelper', () => new HiveHelper())
  provide('Posts', () => new Posts())
  const latest = new LatestPost()
  const inBackground = latest.getLatestPost()
  const onReturn = latest.getLatestPost()
  answers[1]!(8)
  await onReturn
  answers[0]!(7)
  await inBackground
  expect(latest.latestPostRecord).toMatchObject({ id: 8 })
})
