/** The settings that have weekly time slots. */
export type SetupType = 'alarm' | 'classMode' | 'trackingFrequency' | 'safeZone'
