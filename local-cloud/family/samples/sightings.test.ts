import { expect, onTestFinished, test, vi } from 'vitest'
import { Town } from '../../town/Town'
import { momentOf } from '../dates'
import { sampleSightings } from './sightings'

test.each([
  ['after the clocks went forward', '2027-03-29T09:00'],
  ['after the clocks went back', '2027-11-01T09:00'],
  ['a minute after midnight', '2027-01-05T00:01'],
])(
  '%s, Mia went to school at the usual time on the days before, and has been out today',
  (_, now) => {
    vi.stubEnv('TZ', 'Europe/Berlin')
    vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] })
    onTestFinished(() => void vi.useRealTimers().unstubAllEnvs())
    const way = sampleSightings(new Town()).get('860000000000011')!
    const moments = way.map(({ time }) => momentOf(new Date(time * 1000)))
    const isFirst = (moment: string, index: number) =>
      moment.slice(0, 10) !== moments[index - 1]?.slice(0, 10)
    const [today, ...before] = moments.filter(isFirst).toReversed()
    expect(before.map((moment) => moment.slice(11))).toEqual(Array(4).fill('07:36:00'))
    expect(today).toContain(now.slice(0, 10))
  },
)
