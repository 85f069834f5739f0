import { chance } from '../../town/ground'
import { daysAgo } from '../dates'

export interface HeartRate {
  imei: string
  bpm: number
  /** Epoch seconds. */
  time: number
}

const wakingHours = Array.from({ length: 28 }, (_, half) => 7 + half / 2)

/** A reading for every half hour of the last ten days, except at night. */
export function sampleHeartRates(watches: { imei: string }[]): HeartRate[] {
  const now = Date.now() / 1000
  return watches
    .flatMap(({ imei }) =>
      Array.from({ length: 10 }, (_, index) => 9 - index).flatMap((days) => {
        const noon = daysAgo(days).getTime() / 1000
        return wakingHours.map((hour) => ({
          imei,
          bpm: 72 + Math.round(45 * chance(days, hour, Number(imei.slice(-2))) ** 2),
          time: noon + (hour - 12) * 3600,
        }))
      }),
    )
    .filter(({ time }) => time < now)
}
