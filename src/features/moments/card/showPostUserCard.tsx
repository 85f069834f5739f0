import { IonIcon } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import { openPerson } from '@/features/contacts/openPerson'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import styles from './showPostUserCard.module.css'

/** Whoever has written something: a post or a comment. */
interface Person {
  avatar?: string
  name?: string
  username?: string
}

/** Says who somebody is, and leads to that person's page. */
export async function showPostUserCard(
  person: Person,
  userType?: string,
  token?: string,
): Promise<void> {
  const { avatar, name = '', username = '' } = person
  const isWanted = await dialogStack.open<boolean>(
    (close) => (
      <Button className={styles.card} onClick={() => close(true)}>
        <CustomAvatar size={65} avatar={avatar} />
        <span className={styles.names}>
          <strong>
            <bdi>{name}</bdi>
          </strong>
          <bdi>@{username}</bdi>
        </span>
        <IonIcon icon={chevronForward} className="points-on" aria-hidden="true" />
      </Button>
    ),
    { label: name },
  )
  if (isWanted) await openPerson({ token, avatar, isAdult: userType === 'PARENT', isMet: true })
}
