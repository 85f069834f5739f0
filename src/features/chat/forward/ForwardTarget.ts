import type { GroupModel } from '../group/GroupModel'

/** A chat into which a message can be forwarded: one with a contact, or a group. */
export interface ForwardTarget {
  /** Empty for a contact with whom there is no chat yet. */
  chatId: string
  name: string
  avatar?: string
  /** The contact's user number. */
  peerNo?: string
  group?: GroupModel
}
