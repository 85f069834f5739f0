import { LoadImage } from './LoadImage'

interface Props {
  /** Its diameter. */
  size: number
  /** A web address, or the name of one of the app's own pictures. */
  avatar?: string
  /** A newly chosen picture, shown instead of the avatar. */
  file?: Blob
  background?: string
  /** The space around the picture inside the circle. */
  padding?: number
  /** Shows a camera if there is no picture. */
  hasCamera?: boolean
  isFaded?: boolean
  /** For screen readers; leave it out if the name is beside the avatar. */
  label?: string
}

/** A person's round picture. */
export function CustomAvatar(props: Props) {
  const { size, avatar, file, background = 'var(--line)', padding = 0 } = props
  const inner = size - 2 * padding
  return (
    <span
      style={{
        flex: 'none',
        display: 'inline-flex',
        overflow: 'hidden',
        width: size,
        height: size,
        padding,
        borderRadius: '50%',
        background,
      }}
    >
      <LoadImage
        address={avatar}
        file={file}
        placeholder={props.hasCamera ? 'ic_scan_camera_1x' : 'avatar'}
        width={inner}
        height={inner}
        isFaded={props.isFaded}
        label={props.label}
      />
    </span>
  )
}
