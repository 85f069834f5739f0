import { t } from '@/core/texts/translations'
import type { LocationHistoryModel } from '../records/LocationHistoryModel'

/** One sentence about a point: the zone that was entered or left, or else the place. */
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
