import { find, findIfPresent } from '@/core/registry'

/** So far ahead of the network's time a clock may be; a message dated later moves no other one. */
const MOST_AHEAD = 60_000

const lastOwn = new Map<string, number>()

/**
 * In a private room one writes in even milliseconds and the other in odd ones, so that no message
 * takes another one's place.
 */
export type Side = 'even' | 'odd'

export function sideOf(chatId: string, userNo: string, peerNo: string): Side {
  return chatId === `${userNo}-${peerNo}` ? 'even' : 'odd'
}

/**
 * The time of a new message, under which it is known: it comes after all others in the chat, and after
 * everybody who has left it, though clocks differ. `known` are the times that an open chat shows.
 */
export function nextMessageTime(
  chatId: string,
  side?: Side,
  known: readonly number[] = [],
): number {
  const newest = newestTime(chatId, [...known, lastOwn.get(chatId) ?? 0, othersLastSeen(chatId)])
  let time = Math.max(find('NetworkTime').now(), newest + 1)
  if (side && (time % 2 === 0) !== (side === 'even')) time++
  lastOwn.set(chatId, time)
  return time
}

/** When one of the others last left the chat: whatever is dated earlier counts there as seen. */
export function othersLastSeen(chatId: string): number {
  const time = tileOf(chatId)?.chatroom.othersLastSeen ?? 0
  return isFarAhead(time) ? 0 : time
}

/** The network's time, or that of the newest message where it is a little ahead. */
export function timeIn(chatId: string, known: readonly number[] = []): number {
  return Math.max(find('NetworkTime').now(), newestTime(chatId, known))
}

/**
 * The time after all that the list of chats shows of this one. What comes next is dated later still,
 * also by a phone whose clock is behind.
 */
export function endOf(chatId: string): number {
  return (newestTime(chatId, []) || find('NetworkTime').now()) + 1
}

function newestTime(chatId: string, known: readonly number[]): number {
  const times = [...known, tileOf(chatId)?.lastMessage.timestamp ?? 0]
  return Math.max(0, ...times.filter((time) => !isFarAhead(time)))
}

function tileOf(chatId: string) {
  return findIfPresent('ChatroomListController')?.chatroomControllers.get(chatId)
}

/** Only a wrong clock dates a message so. */
export function isFarAhead(time: number): boolean {
  return time >= find('NetworkTime').now() + MOST_AHEAD
}
