import { asInteger, type Kind } from '@/core/records/kinds'

const names = {
  system: 'System Notif',
  addFriend: 'Add Friend Notif',
  emergency: 'Emergency Notif',
  childTransfer: 'Child admin transfer notif',
  chat: 'Chat Notif',
  safezone: 'Safezone Notif',
  nuclearFamily: 'Nuclear Family Notif',
  post: 'Post Notif',
  heartRate: 'Heart Rate Notif',
  update: 'Update Notif',
}

/** What a notification is about. */
export type NotifType = keyof typeof names

const types = Object.keys(names) as NotifType[]

/** The server sends a type's position in this list, counted from 1, but expects its name. */
export const asNotifType: Kind<NotifType> = {
  fromJson: (value, path) => types[Math.max(0, asInteger.fromJson(value, path) - 1)] ?? 'system',
  toJson: (type) => names[type],
  fromBox: (value) => value as NotifType,
  toBox: (type) => type,
}
