import { provide } from '@/core/registry'
import { QuiroMomentsService } from './QuiroMomentsService'

export function provideMoments(): void {
  provide('QuiroMomentsService', () => new QuiroMomentsService())
}
