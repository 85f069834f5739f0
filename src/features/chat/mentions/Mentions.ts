import { computed } from 'mobx'
import type { ChatUserModel } from '../people/ChatUserModel'

/** A text in pieces: words, and members who are meant. */
export type Piece = string | { text: string; member: ChatUserModel }

/** Who is meant by "@" and a whole user name. */
export class Mentions {
  /** `members` gives everybody in the chat, as far as they are known by now. */
  constructor(
    private readonly members: () => readonly ChatUserModel[],
    /** Whether there may be more of them. */
    private readonly areLoading = () => false,
  ) {}

  /** Who may follow the last "@" of what is being written. */
  suggestionsFor(text: string): readonly ChatUserModel[] {
    const at = text.lastIndexOf('@')
    if (at < 0) return []
    const start = text.slice(at + 1).toLowerCase()
    return this.candidates.filter(({ username }) => username.toLowerCase().startsWith(start))
  }

  /** Whether somebody may follow the last "@" whom the phone doesn't know yet. */
  isLoadingFor(text: string): boolean {
    return /@\S*$/.test(text) && this.areLoading()
  }

  /** The text with the chosen member behind its last "@". */
  complete(text: string, { username }: ChatUserModel): string {
    return `${text.slice(0, text.lastIndexOf('@') + 1)}${username} `
  }

  piecesOf(text: string): Piece[] {
    const pieces: Piece[] = []
    let end = 0
    for (const { index, 0: found } of text.matchAll(/@[\p{L}\p{M}\p{N}_.-]+/gu)) {
      const member = this.memberAt(found)
      if (!member) continue
      const mention = `@${member.username}`
      if (index > end) pieces.push(text.slice(end, index))
      pieces.push({ text: mention, member })
      end = index + mention.length
    }
    if (end < text.length) pieces.push(text.slice(end))
    return pieces
  }

  /** A dot may belong to the name or end the sentence. */
  private memberAt(found: string): ChatUserModel | undefined {
    for (let name = found.slice(1); name; name = name.slice(0, -1)) {
      const member = this.byName.get(name)
      if (member || !/[.-]$/.test(name)) return member
    }
    return undefined
  }

  /** Who has no user name can't be meant. */
  @computed private get candidates(): readonly ChatUserModel[] {
    return this.members().filter(({ username }) => username)
  }

  @computed private get byName(): ReadonlyMap<string, ChatUserModel> {
    return new Map(this.candidates.map((member) => [member.username, member]))
  }
}
