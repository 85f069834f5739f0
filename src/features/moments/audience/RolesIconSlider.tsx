import { observer } from 'mobx-react-lite'
import { IconProgressSlider } from '@/ui/media/IconProgressSlider'
import type { Audience } from './Audience'

/** Chooses the audience of a post, once the roles are known. */
export const RolesIconSlider = observer(function RolesIconSlider(props: { audience: Audience }) {
  const { labels, roleIndex } = props.audience
  if (labels.length === 0) return null
  return (
    <IconProgressSlider
      initialIndex={roleIndex}
      tabs={labels}
      onTap={(index) => props.audience.choose(index)}
    />
  )
})
