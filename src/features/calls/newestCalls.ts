import type { Query } from '@/platform/documents/documentTypes'
import { callHistoryPath } from '@/platform/documents/paths'

const NEWEST = 14

export const newestCalls = (userNo: string): Query => ({
  collection: callHistoryPath(userNo),
  orderBy: [{ field: 'TIME', direction: 'desc' }],
  limit: NEWEST,
})
