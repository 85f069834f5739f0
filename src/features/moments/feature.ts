import { inBackground } from '@/core/inBackground'
import { provideForAccount } from '@/core/provideForAccount'
import { find, provide } from '@/core/registry'
import { whenIdle } from '@/core/whenIdle'
import { PostUploads } from './composer/PostUploads'
import { LatestPost } from './feed/LatestPost'
import { Films } from './films/Films'
import { Posts } from './posts/Posts'
import { QuiroMomentsService } from './QuiroMomentsService'

export function provideMoments(): void {
  provide('QuiroMomentsService', () => new QuiroMomentsService())
  provideForAccount('Posts', () => new Posts())
  provideForAccount('LatestPost', () => new LatestPost())
  provideForAccount('Films', () => new Films())
  provideForAccount('PostUploads', () => new PostUploads(find('Session').userModel?.username))
  // Sends what an earlier run left behind, also when the feed isn't opened.
  inBackground(
    'PostUploads',
    whenIdle().then(() => find('Session').isSignedIn && find('PostUploads')),
  )
}
