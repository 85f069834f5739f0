import { reportError } from '@/core/reportError'
import { QuiroMomentsModel } from './QuiroMomentsModel'

/** For lists: an unreadable post gets no id and isn't shown, so that the others still are. */
export function readPost(json: unknown): QuiroMomentsModel {
  try {
    return QuiroMomentsModel.fromJson(json)
  } catch (error) {
    reportError('readPost', error)
    return QuiroMomentsModel.create()
  }
}
