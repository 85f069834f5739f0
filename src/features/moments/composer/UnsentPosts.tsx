import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { confirmDeletion } from '../card/showDeletePost'
import type { PostUpload } from './PostUpload'
import styles from './UnsentPosts.module.css'

/** The user's posts that the server doesn't have yet. */
export const UnsentPosts = observer(function UnsentPosts() {
  return (
    // Also drawn when empty, since the list below measures it.
    <div>
      {find('PostUploads').unsent.map((upload) => (
        <QuiroMomentsPostUploadingProgress key={upload.id} upload={upload} />
      ))}
    </div>
  )
})

const QuiroMomentsPostUploadingProgress = observer(function Strip(props: { upload: PostUpload }) {
  const { upload } = props
  const { uploadPreviewFile, isUploading } = upload
  return (
    <section className={styles.strip}>
      <span className={styles.picture}>
        {uploadPreviewFile && <LoadFileImage file={uploadPreviewFile} />}
      </span>
      {isUploading ? <Progress upload={upload} /> : <Choice upload={upload} />}
    </section>
  )
})

const Progress = observer(function Progress({ upload }: { upload: PostUpload }) {
  const { uploadPercent } = upload
  return (
    <div className={styles.state}>
      {t('uploading')}...
      <progress aria-label={t('uploading')} max={100} value={uploadPercent} />
    </div>
  )
})

/** What can be done with a post that hasn't arrived. */
const Choice = observer(function Choice({ upload }: { upload: PostUpload }) {
  return (
    <div className={styles.state}>
      {t('post_not_sent')}
      {upload.isResting && <small>{t('post_sent_later')}</small>}
      <div className={styles.choice}>
        {!upload.isResting && (
          <CustomButton look="flat" isSmall onClick={() => find('PostUploads').send(upload)}>
            {t('try_again')}
          </CustomButton>
        )}
        <CustomButton look="flatDestructive" isSmall onClick={() => discard(upload)}>
          {t('delete')}
        </CustomButton>
      </div>
    </div>
  )
})

const discard = (upload: PostUpload) =>
  confirmDeletion(async () => {
    await find('PostUploads').discard(upload)
    return true
  })
