import type { AddSafeZoneArguments } from './AddSafeZoneArguments'

/** An entry that is being changed, as the list knows it. */
export interface ControlSetupModel {
  id?: number
  label?: string
  /** An alarm has only this one time. */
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
  /** Which of the watch's own sounds an alarm has. */
  ringtone?: string
}

export interface ControlSetupArguments {
  imei: string
  /** Absent for a new entry. */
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
    /** True when something was saved. */
    '/addAlarmPage': true
    '/addClassPage': true
    '/addTrackingPage': true
    '/addSafeZonePage': AddSafeZoneArguments
  }
}
