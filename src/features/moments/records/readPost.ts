import { reportError } from '@/core/reportError'
import { QuiroMomentsModel } from './QuiroMomentsModel'

/** For lists. An unreadable post costs only itself: it comes without an id, and so is shown nowhere. */
export function readPost(json: unknown): QuiroMomentsModel {
  try {
    return QuiroMomentsModel.fromJson(json)
  } catch (error) {
    reportError('readPost', error)
    return QuiroMomentsModel.create()
  }
}
