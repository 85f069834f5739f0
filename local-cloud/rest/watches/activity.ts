import { dayOf, daysAgo, momentOf } from '../../family/dates'
import type { Watch } from '../../family/people/Watch'
import type { LocalCloud } from '../../LocalCloud'
import { chance } from '../../town/ground'
import type { Fields } from '../Fields'
import { seenWatch } from '../reach'
import { refuse } from '../Refusal'
import type { Routes } from '../Routes'

/** Number of past days with step counts. */
const daysWorn = 28

export const activity: Routes = {
  /** Readings from the first day until just before the last one. */
  'GET /api/device/heartrate': (request) => {
    const { query, cloud } = request
    const { imei, maxheartrate, heartratealert } = seenWatch(request, query.text('imei'))
    const [from, to] = [day(query, 'from'), day(query, 'to')]
    return cloud.family.heartRates
      .filter((rate) => rate.imei === imei)
      .map(({ bpm, time }) => ({
        imei,
        bpm,
        maxbpm: maxheartrate,
        sendalert: heartratealert && bpm > maxheartrate,
        createdat: momentOf(new Date(time * 1000)),
      }))
      .filter(({ createdat }) => createdat >= from && createdat < to)
  },

  /**
   * The step goal and, if the request names two days, the steps of each day from the first to the last.
   */
  'GET /api/device/steps': (request) => {
    const { query, cloud } = request
    const watch = seenWatch(request, query.text('imei'))
    const steps = stepsByDay(cloud, watch)
    const total = [...steps.values()].reduce((sum, one) => sum + one, 0)
    return {
      Goal: watch.stepsgoal,
      StepsData: query.has('from')
        ? daysBetween(day(query, 'from'), day(query, 'to')).map((date) => ({
            Date: date,
            Total: steps.get(date) ?? 0,
          }))
        : [],
      TodaySteps: watch.steps,
      TotalData: { TotalDays: steps.size, TotalSteps: total },
    }
  },
}

/** Recent days come from the location history. Earlier ones are made up. */
function stepsByDay({ family }: LocalCloud, { imei, steps }: Watch): Map<string, number> {
  const days = new Map<string, number>()
  const sightings = family.sightings.get(imei)
  if (!sightings) return days
  for (let ago = daysWorn; ago > 0; ago--)
    days.set(dayOf(daysAgo(ago)), 4000 + Math.round(5000 * chance(ago, Number(imei.slice(-2)))))
  for (const { time, steps: soFar } of sightings) days.set(dayOf(new Date(time * 1000)), soFar)
  return days.set(dayOf(new Date()), steps)
}

function day(query: Fields, name: string): string {
  const value = query.text(name)
  if (!/^\d{4}-\d\d-\d\d$/.test(value)) throw refuse(`"${name}" is no day`)
  return value
}

function daysBetween(from: string, to: string): string[] {
  const days: string[] = []
  for (const date = new Date(from); days.length < 366; date.setUTCDate(date.getUTCDate() + 1)) {
    const text = date.toISOString().slice(0, 10)
    if (text > to) break
    days.push(text)
  }
  return days
}
