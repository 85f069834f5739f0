import { observer } from 'mobx-react-lite'
import type { Audience } from './Audience'
import { RolesIconSlider } from './RolesIconSlider'
import styles from './RolesProgressIconSlider.module.css'

/** Chooses the widest role that may see a post, and shows how many people that are. */
export const RolesProgressIconSlider = observer(function RolesProgressIconSlider(props: {
  audience: Audience
}) {
  const { audience } = props
  const { labels, roleIndex, peopleText } = audience
  return (
    <div className={styles.place}>
      <div className={styles.box}>
        <div className={styles.roles}>
          <RolesIconSlider audience={audience} />
        </div>
        <span className={styles.people}>{peopleText}</span>
      </div>
      <div className={styles.labels} aria-hidden="true">
        {labels.map((label, index) => (
          <span key={index} className={index <= roleIndex ? undefined : styles.hidden}>
            {label}
          </span>
        ))}
      </div>
    </div>
  )
})
