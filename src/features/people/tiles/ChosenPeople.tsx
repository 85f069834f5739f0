import { close } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Icon } from '@/ui/pictures/Icon'
import styles from './ChosenPeople.module.css'

interface Person {
  key: string
  name: string
  avatar?: string
}

/** A strip with the people selected in a list. A tap deselects a person. */
export function ChosenPeople<P extends Person>(props: {
  people: readonly P[]
  onRemove: (person: P) => unknown
}) {
  return (
    <ul className={styles.people}>
      {props.people.map((person) => (
        <li key={person.key}>
          <Button
            aria-label={`${t('remove')} ${person.name}`}
            onClick={() => props.onRemove(person)}
          >
            <CustomAvatar size={40} avatar={person.avatar} />
            <bdi>{person.name}</bdi>
            <Icon icon={close} className={styles.remove} />
          </Button>
        </li>
      ))}
    </ul>
  )
}
