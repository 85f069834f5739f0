import type {
  DocumentSnapshot as ClientDocument,
  QuerySnapshot as ClientQuery,
} from 'firebase/firestore'
import { fromClient } from './clientValues'
import type { Data, DocumentChange, DocumentSnapshot, QuerySnapshot } from './documentTypes'

export function documentOf(snapshot: ClientDocument): DocumentSnapshot {
  const { fromCache, hasPendingWrites } = snapshot.metadata
  const data = snapshot.data()
  return {
    id: snapshot.id,
    data: data && (fromClient(data) as Data),
    isFromServer: !fromCache,
    hasPendingWrites,
  }
}

export function resultOf(snapshot: ClientQuery): QuerySnapshot {
  return {
    documents: snapshot.docs.map(entryOf),
    changes: changesOf(snapshot),
    isFromServer: !snapshot.metadata.fromCache,
    hasPendingWrites: snapshot.metadata.hasPendingWrites,
  }
}

export function changesOf(snapshot: ClientQuery): DocumentChange[] {
  return snapshot
    .docChanges({ includeMetadataChanges: true })
    .map(({ type, doc: document }) => ({ kind: type, ...entryOf(document) }))
}

export function entryOf(document: ClientDocument) {
  return {
    id: document.id,
    data: fromClient(document.data()) as Data,
    hasPendingWrites: document.metadata.hasPendingWrites,
  }
}
