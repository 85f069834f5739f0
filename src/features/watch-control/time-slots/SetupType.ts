/** What a time of the week can be set for. */
export type SetupType = 'alarm' | 'classMode' | 'trackingFrequency' | 'safeZone'
