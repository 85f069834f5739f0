import { t } from '@/core/texts/translations'
import type { LocationHistoryModel } from '../records/LocationHistoryModel'

/** What a point of the day tells in one sentence: the zone that was reached or left, else the place. */
export function eventOf(point: LocationHistoryModel, name: string): string {
  const { safezone, outofsafezone, geolocationtags } = point
  if (safezone?.id)
    return t(outofsafezone ? 'user_left_location' : 'user_reached_location', {
      '{user}': name,
      '{location}': safezone.label ?? '',
    })
  const [tag] = geolocationtags
  return tag ? t('user_is_at_location', { '{user0}': name, '{location}': tag.label }) : ''
}
