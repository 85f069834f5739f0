import type { ReactNode } from 'react'
import { CustomCachedNetworkImage } from '../pictures/CustomCachedNetworkImage'
import { LARGEST_ZOOM } from './usePictureGestures'

interface Props {
  address: string
  label?: string
  placeholder: ReactNode
  errorWidget: ReactNode
}

/**
 * A picture from the network that fills the screen and can be enlarged. The one that the phone has for
 * its small places is there at once, and stays without a line.
 */
export function SharpPicture({ address, label, ...standIns }: Props) {
  return (
    <CustomCachedNetworkImage
      address={address}
      label={label}
      width={LARGEST_ZOOM * screen.width}
      height={LARGEST_ZOOM * screen.height}
      // It takes the place of the same picture.
      style={{ animation: 'none' }}
      placeholder={<CustomCachedNetworkImage address={address} label={label} {...standIns} />}
    />
  )
}
