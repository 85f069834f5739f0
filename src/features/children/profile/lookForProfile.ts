import { decimal } from '@/core/decimal'
import { find } from '@/core/registry'
import type { ChildProfile } from '@/features/sign-in/AuthenticateService'
import type { Answer } from '@/platform/http/BaseService'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { has } from '@/ui/controllers/SureWrite'
import { ChildModelListItem } from '../records/ChildModelListItem'
import { convertToString } from '../records/Education'

/** A profile as the server has it. */
export type SavedProfile = Pick<
  ChildModelListItem,
  'name' | 'about' | 'weight' | 'height' | 'avatar' | 'education'
>

/** Whether the server has what was sent of a child. */
export async function lookForProfile(sent: ChildProfile): Answer<SavedProfile> {
  const entity = await find('ChildService').getChildDetail(sent.token)
  if (!entity.success) return entity
  // What is empty may come back as missing.
  const data = ChildModelListItem.create(entity.data)
  const texts = { about: data.about ?? '', interest: data.interest ?? '' }
  const schools = data.education.map((one) => asNew(convertToString(one)))
  const isDone = (line: string) =>
    schools.includes(asNew(line.replace(/^-/, ''))) !== line.startsWith('-')
  const { name, about, interest } = sent
  const measures = { weight: decimal(sent.weight), height: decimal(sent.height) }
  const isSame = has({ name, about, interest, ...measures })({ ...data, ...texts })
  const isSaved = isSame && sent.education.every(isDone)
  if (!isSaved) return ResponseEntity.failure('', 400)
  const { weight, height, avatar, education } = data
  return ResponseEntity.found({ name, about, weight, height, avatar, education })
}

/** A new school that is there already goes by the id that it has got, or it would be there twice. */
export function withKnownSchools(profile: ChildProfile, saved?: SavedProfile): ChildProfile {
  const known = saved?.education.map(convertToString) ?? []
  const education = profile.education.map(
    (line) => known.find((one) => asNew(one) === asNew(line)) ?? line,
  )
  return { ...profile, education }
}

/** Without its id. */
const asNew = (line: string) => line.replace(/^\d+;/, '0;').replaceAll(/;null(?=;|$)/g, ';')
