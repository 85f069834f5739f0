import type { DrawingName } from '@/ui/pictures/drawings'
import { categoryOf, type SmartLocationCategoryEnum } from '../SmartLocationCategoryEnum'

const drawings: Record<SmartLocationCategoryEnum, DrawingName> = {
  none: '3.0x/smart-other-4x',
  curriculums: '3.0x/smart-curriculums-4x',
  education: '3.0x/smart-school-4x',
  home: '3.0x/smart-home-4x',
  library: '3.0x/smart-library-4x',
  mall: '3.0x/smart-mall-4x',
  park: '3.0x/smart-park-4x',
  sportsCentre: '3.0x/smart-sport-4x',
  other: '3.0x/smart-other-4x',
}

/** The picture for places of this category, in lists and on maps. */
export const placeDrawing = (categoryid = 0): DrawingName => drawings[categoryOf(categoryid)]
