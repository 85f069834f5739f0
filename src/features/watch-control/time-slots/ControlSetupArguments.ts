import type { AddSafeZoneArguments } from './AddSafeZoneArguments'

/** The values of an existing entry. */
export interface ControlSetupModel {
  id?: number
  label?: string
  /** An alarm uses only this time. */
  fromHour?: number
  fromMinute?: number
  toHour?: number
  toMinute?: number
  /** Minutes between two positions. */
  interval?: number
  /** Day numbers from 0 for Sunday, joined by commas. */
  days?: string
  /** Address of an alarm's voice note, and its title. */
  voiceAlarm?: string
  displayTitle?: string
  /** The alarm's ringtone. */
  ringtone?: string
}

export interface ControlSetupArguments {
  imei: string
  /** Undefined for a new entry. */
  model?: ControlSetupModel
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/addAlarmPage': ControlSetupArguments
    '/addClassPage': ControlSetupArguments
    '/addTrackingPage': ControlSetupArguments
    '/addSafeZonePage': ControlSetupArguments
  }
  interface RouteResults {
    /** The entry was saved. */
    '/addAlarmPage': true
    '/addClassPage': true
    '/addTrackingPage': true
    '/addSafeZonePage': AddSafeZoneArguments
  }
}
