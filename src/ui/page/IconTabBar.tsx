import { useState, type CSSProperties } from 'react'
import { Picture } from '../pictures/Picture'
import { isPictureName } from '../pictures/pictures'
import styles from './IconTabBar.module.css'

interface Props {
  /** -1 while none is chosen. */
  initialIndex: number
  /** The tabs' names; their icons follow from the order. */
  tabs: readonly string[]
  onTap: (index: number) => unknown
}

/** The roles as a row of icons, with a bubble behind the chosen one. */
export function IconTabBar({ initialIndex, tabs, onTap }: Props) {
  const [current, setCurrent] = useState(initialIndex)
  return (
    <div
      role="tablist"
      className={styles.bar}
      style={{ '--tabs': tabs.length, '--current': current } as CSSProperties}
    >
      {current >= 0 && <span className={styles.bubble} />}
      {tabs.map((tab, index) => {
        const icon = `group-${index}`
        return (
          <button
            key={tab}
            type="button"
            role="tab"
            aria-selected={index === current}
            aria-label={tab}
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
