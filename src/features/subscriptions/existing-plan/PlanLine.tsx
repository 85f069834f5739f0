import styles from './ExistingPlan.module.css'

interface Props {
  name?: string
  value?: string
  look?: 'quiet' | 'bold'
}

/** A row with a name, and its value or price. */
export function PlanLine({ name, value, look }: Props) {
  return (
    <div className={`${styles.line} ${look ? styles[look] : ''}`}>
      <bdi>{name}</bdi>
      <bdi>{value}</bdi>
    </div>
  )
}
