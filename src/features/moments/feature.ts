import { provideForAccount } from '@/core/provideForAccount'
import { provide } from '@/core/registry'
import { PostUploads } from './composer/PostUploads'
import { Films } from './films/Films'
import { Posts } from './posts/Posts'
import { QuiroMomentsService } from './QuiroMomentsService'

export function provideMoments(): void {
  provide('QuiroMomentsService', () => new QuiroMomentsService())
  provideForAccount('Posts', () => new Posts())
  provideForAccount('Films', () => new Films())
  provideForAccount('PostUploads', () => new PostUploads())
}
