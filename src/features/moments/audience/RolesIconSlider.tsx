import { observer } from 'mobx-react-lite'
import { IconProgressSlider } from '@/ui/media/IconProgressSlider'
import type { Audience } from './Audience'

/** Chooses the audience of a post, once the roles are known. */
export const RolesIconSlider = observer(function RolesIconSlider(props: { audience: Audience }) {
  const { labels, roleIndex, savedIndex } = props.audience
  if (labels.length === 0) return null
  return (
    <IconProgressSlider
      // Drawn anew once it is known that the audience was changed on another phone.
      key={savedIndex}
      initialIndex={roleIndex}
      tabs={labels}
      onTap={(index) => props.audience.choose(index)}
    />
  )
})
