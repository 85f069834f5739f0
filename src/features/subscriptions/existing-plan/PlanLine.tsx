import styles from './ExistingPlan.module.css'

interface Props {
  name?: string
  value?: string
  look?: 'quiet' | 'bold'
}

/** What something is called, and what it is or costs. */
export function PlanLine({ name, value, look }: Props) {
  return (
    <div className={`${styles.line} ${look ? styles[look] : ''}`}>
      <bdi>{name}</bdi>
      <bdi>{value}</bdi>
    </div>
  )
}
