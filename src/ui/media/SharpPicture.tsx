import type { ReactNode } from 'react'
import { CustomCachedNetworkImage } from '../pictures/CustomCachedNetworkImage'

/** A picture of 16 million points keeps its own size. More is more than a phone can hold. */
const SIDE = 4000

interface Props {
  address: string
  label?: string
  placeholder: ReactNode
  errorWidget: ReactNode
}

/**
 * A picture from the network that fills the screen and can be enlarged. The one that the phone has for
 * its small places is there at once, and stays without a line; the sharp one comes to lie on it.
 */
export function SharpPicture(picture: Props) {
  return (
    <>
      <CustomCachedNetworkImage {...picture} />
      <CustomCachedNetworkImage address={picture.address} width={SIDE} height={SIDE} />
    </>
  )
}
