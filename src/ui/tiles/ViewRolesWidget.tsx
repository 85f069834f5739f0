import { Button } from '../form/Button'
import { Picture } from '../pictures/Picture'
import { isPictureName } from '../pictures/pictures'
import styles from './ViewRolesWidget.module.css'

interface Props {
  /** The ids of the roles, closest first. */
  roles: readonly string[]
  /** For screen readers. */
  label: string
  onTap: () => unknown
}

/** Who can see a post, as one icon per role. */
export function ViewRolesWidget({ roles, label, onTap }: Props) {
  const icons = roles.map((_, index) => `social-group-${index}`).filter(isPictureName)
  return (
    <Button className={styles.roles} aria-label={label} onClick={() => onTap()}>
      {icons.map((icon) => (
        <Picture key={icon} name={icon} size={24} />
      ))}
    </Button>
  )
}
