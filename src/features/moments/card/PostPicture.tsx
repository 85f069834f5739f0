import { CustomCachedNetworkImage } from '@/ui/pictures/CustomCachedNetworkImage'
import { NotAvailable } from '@/ui/pictures/NotAvailable'
import { FadingAnimationPlaceholder } from './FadingAnimationPlaceholder'
import styles from './PostPicture.module.css'

/** A picture of a post, cropped to its place. */
export function PostPicture({ address = '', label }: { address?: string; label?: string }) {
  return (
    <div className={styles.picture}>
      <CustomCachedNetworkImage
        address={address}
        label={label}
        placeholder={<FadingAnimationPlaceholder />}
        errorWidget={<NotAvailable />}
      />
    </div>
  )
}
