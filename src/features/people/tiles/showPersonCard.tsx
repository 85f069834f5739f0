import { chevronForward } from 'ionicons/icons'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Icon } from '@/ui/pictures/Icon'
import { openPerson } from '../openPerson'
import styles from './showPersonCard.module.css'

interface Person {
  token?: string
  avatar?: string
  name?: string
  username?: string
  isAdult: boolean
}

/** A small card with name and avatar; a tap opens the person's page. */
export async function showPersonCard(person: Person): Promise<void> {
  const { token, avatar, name = '', username = '', isAdult } = person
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
        <Icon icon={chevronForward} className="points-on" />
      </Button>
    ),
    { label: name },
  )
  if (isWanted) await openPerson({ token, avatar, isAdult, isMet: true })
}
