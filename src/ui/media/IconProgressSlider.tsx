import { useState, type CSSProperties } from 'react'
import { Picture } from '../pictures/Picture'
import { isPictureName } from '../pictures/pictures'
import styles from './IconProgressSlider.module.css'

interface Props {
  initialIndex: number
  /** The names of the roles; their icons follow from the order. */
  tabs: readonly string[]
  onTap: (index: number) => unknown
}

/** Selects all roles up to the chosen one. */
export function IconProgressSlider({ initialIndex, tabs, onTap }: Props) {
  const [current, setCurrent] = useState(initialIndex)
  return (
    <div
      role="radiogroup"
      className={styles.slider}
      style={{ '--tabs': tabs.length, '--covered': current + 1 } as CSSProperties}
    >
      <span className={styles.fill} />
      {tabs.map((tab, index) => {
        const icon = `group-${index}`
        return (
          <button
            key={tab}
            type="button"
            role="radio"
            aria-checked={index === current}
            aria-label={tab}
            className={index <= current ? styles.covered : undefined}
            onClick={() => {
              setCurrent(index)
              void onTap(index)
            }}
          >
            {isPictureName(icon) && <Picture name={icon} size={27} />}
          </button>
        )
      })}
    </div>
  )
}
