import { expect, test } from 'vitest'
import { find } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { emojiComment, readComment } from './readComment'
import { QuiroMomentsService } from './QuiroMomentsService'

const service = new QuiroMomentsService()
const signInAs = (username: string) =>
  Object.assign(find('LocalStorage'), { accessToken: `adult-${username}` })
const newest = async () => (await service.getUserFeed()).dataList[0]!
const picture = (name: string) => new File([name], name)

test('the feed comes in pages of whole posts', async () => {
  const { cloud } = await signedInApp()
  const first = await service.getUserFeed()
  expect(cloud.journal.entries('rest')[0]).toMatchObject({
    query: { usertoken: 'adult-anna.berg', pagenum: '1', pagesize: '10' },
  })
  expect(first.rawJson).toBeDefined()
  expect(first.dataList).toHaveLength(10)
  const [own, cake] = first.dataList
  const image = expect.stringMatching(/^http.*\.jpg$/)
  expect(cake).toEqual({
    id: expect.any(Number),
    creatortoken: 'adult-ben.berg',
    creatortype: 'PARENT',
    createddate: expect.any(String),
    viewrole: '1,2,3,4',
    content: 'Late, but with cake',
    avatar: expect.any(String),
    username: 'ben.berg',
    name: 'Ben Berg',
    alias: '',
    likes: 0,
    comments: 3,
    mypost: false,
    mykidspost: false,
    myadminkidpost: false,
    likedbyme: false,
    imagefile: [image],
    topcomments: [
      expect.objectContaining({ comment: 'Save me a slice', countcomment: 1, reservedFlagB: true }),
      expect.not.objectContaining({ replies: expect.anything() }),
    ],
    postitem: [{ itemtype: 'IMAGE', itemurl: image, itemthumbnail: '' }],
    reservedFlagA: false,
    reservedFlagB: true,
  })
  expect(cake?.topcomments?.[0]?.replies).toMatchObject([{ comment: 'Too late' }])
  const pictureThere = await fetch(cake?.postitem?.[0]?.itemurl ?? '')
  expect(pictureThere.headers.get('content-type')).toBe('image/jpeg')

  expect((await service.getUserFeed({ pageNum: 2 })).dataList.length).toBeGreaterThan(0)
  expect((await service.getUserFeed({ pageSize: 1 })).dataList).toHaveLength(1)
  expect((await service.getUserPosts(1)).dataList[0]).toEqual(own)
  expect((await service.getUserPosts(1, 'child-mia.berg')).dataList[0]).toMatchObject({
    myadminkidpost: true,
    postitem: [{ itemtype: 'VIDEO' }],
  })
  expect((await service.getPostDetails(cake!.id!)).dataList).toEqual([cake])
  expect(await service.checkFeedUpdate(cake!.id!)).toMatchObject({ data: true })
  expect(await service.checkFeedUpdate(own!.id!)).toMatchObject({ data: false })
})

test('an unreadable comment doesn’t hide its post', async () => {
  const { cloud } = await signedInApp()
  const before = (await service.getUserFeed()).dataList
  const cake = cloud.family.moments.post(before[1]!.id!)!
  cake.comments[0]!.id = 'none' as never
  const { dataList } = await service.getUserFeed()
  expect(dataList.map(({ id }) => id)).toEqual(before.map(({ id }) => id))
  expect(dataList[1]?.topcomments).toEqual(before[1]?.topcomments?.slice(1))
})

test('one parent’s pictures and video are visible to the other until they are deleted', async () => {
  const { cloud } = await signedInApp()
  const lastFiles = () => cloud.journal.entries('rest').at(-1)?.files
  await service.createPost('Two', [1, 2], [picture('a.jpg'), picture('b.png')], new Blob(['ab']))
  expect(lastFiles()).toEqual(['imagefiles', 'imagefiles', 'collageimage'])
  await service.createVideoPost('Hop', [1], picture('my.first.mp4'), undefined, new Blob(['x']))
  expect(lastFiles()).toEqual(['videofiles', 'videothumbnails'])

  signInAs('ben.berg')
  const [video, two] = (await service.getUserFeed()).dataList
  expect(video?.postitem).toEqual([
    {
      itemtype: 'VIDEO',
      itemurl: expect.stringMatching(/\.mp4$/),
      itemthumbnail: expect.stringMatching(/\.jpg$/),
    },
  ])
  expect(two).toMatchObject({ viewrole: '1,2', content: 'Two', mypost: false })
  expect(await (await fetch(two?.postitem?.[1]?.itemurl ?? '')).text()).toBe('b.png')
  expect(await (await fetch(two?.collageimage ?? '')).text()).toBe('ab')
  expect(await service.deletePost(two!.id!)).toMatchObject({ message: 'This moment is not yours' })
  signInAs('carla.stern')
  expect(await newest()).toMatchObject({ content: 'Two' })

  signInAs('anna.berg')
  await service.updatePostCaption(two!.id!, '')
  await service.updateViewRole(two!.id!, '1')
  expect((await service.getPostDetails(two!.id!)).dataList).toMatchObject([
    { content: '', viewrole: '1' },
  ])
  await service.deletePost(video!.id!)
  expect(await newest()).toMatchObject({ id: two!.id })
})

test('comments can be written, recorded, replied to, edited and deleted', async () => {
  const { cloud } = await signedInApp()
  const post = await newest()
  const comments = async () => (await newest()).topcomments ?? []
  const lastBody = () => cloud.journal.entries('rest').at(-1)?.body

  await service.commentPost(post.id!, 'textComment', undefined, { comment: 'Brr' })
  expect(lastBody()).not.toHaveProperty('replyof')
  const id = (await comments())[0]!.id!
  const emoji = emojiComment(['http://a', 'http://b'])
  await service.commentPost(post.id!, 'emojiComment', id, { comment: emoji })
  const voiceComment = picture('clip.m4a')
  const audiowaves = '42.5,10.0'
  await service.commentPost(post.id!, 'voiceComment', undefined, { voiceComment, audiowaves })
  expect(lastBody()).not.toHaveProperty('commenttext')

  const [text, voice] = await comments()
  expect(text?.replies).toMatchObject([{ comment: emoji }])
  expect(readComment(voice?.comment ?? '')).toMatchObject({ kind: 'voice' })
  expect(voice).toMatchObject({ audiowaves })
  await service.commentEdit(id, 'textComment', 'Warm')
  expect(await comments()).toMatchObject([{ comment: 'Warm' }, {}])
  await service.deleteComment(post.id!, id)
  expect(lastBody()).toEqual({ articleid: post.id, commentid: id })
  expect(await comments()).toEqual([voice])
})
