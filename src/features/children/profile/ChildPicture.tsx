import { t } from '@/core/texts/translations'
import { openPerson } from '@/features/contacts/openPerson'
import { PersonPicture } from '@/features/contacts/person/PersonPicture'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import type { ChildAdmin } from '../records/ChildAdmin'
import type { ChildModelListItem } from '../records/ChildModelListItem'
import styles from './ChildPicture.module.css'

/** The child's picture, and with it that of the adult who administers the account. */
export function ChildPicture({ child }: { child: ChildModelListItem }) {
  const { avatar, childadmin } = child
  return (
    <div className={styles.picture}>
      <PersonPicture avatar={avatar} />
      {childadmin && (
        <Button
          className={styles.admin}
          aria-label={`${t('admin')}: ${childadmin.fullname}`}
          onClick={() => showAdmin(childadmin)}
        >
          <CustomAvatar size={40} avatar={childadmin.avatar} />
        </Button>
      )}
    </div>
  )
}

async function showAdmin(admin: ChildAdmin): Promise<void> {
  const { avatar, fullname, username, userToken: token } = admin
  const isTapped = await dialogStack.open<boolean>(
    (close) => (
      <Button className={styles.card} onClick={() => close(true)}>
        <CustomAvatar size={65} avatar={avatar} />
        <span className={styles.who}>
          <strong>{fullname}</strong>
          <bdi>@{username}</bdi>
        </span>
        <Picture name="arrow-right-1" size={20} />
      </Button>
    ),
    { label: t('admin') },
  )
  if (isTapped) await openPerson({ token, avatar, isMet: true })
}
