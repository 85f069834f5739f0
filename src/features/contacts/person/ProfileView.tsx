import { IonContent } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useRef, useState, type ComponentProps, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import { iconOf } from '@/ui/pictures/pictures'
import { ViewByState } from '@/ui/states/ViewByState'
import styles from './ProfileView.module.css'

/** So much of the header has to be seen, or the bar shows the person instead. */
const SEEN = 1 / 3.5

interface Props {
  controller: ComponentProps<typeof ViewByState>['controller']
  /** In the bar once the header is out of sight. */
  avatar?: string
  /** Absent where the user may change nothing. */
  edit?: () => unknown
  /** Asked only when the person is known. */
  header: () => ReactNode
  children?: ReactNode
}

/** The page of one person, an adult or a child: who that is, and below it what there is to see. */
export const ProfileView = observer(function ProfileView(props: Props) {
  const { controller, avatar, edit, header, children } = props
  const [isExpanded, setExpanded] = useState(true)
  const top = useRef<HTMLElement>(null)
  return (
    <>
      <CustomAppBar
        title={!isExpanded && <CustomAvatar size={45} avatar={avatar} />}
        actions={
          edit && <IconButton icon={iconOf('user')!} label={t('editprofile')} onClick={edit} />
        }
      />
      <IonContent
        className={styles.content}
        scrollEvents
        onIonScroll={({ detail }) => {
          const height = top.current?.offsetHeight ?? 0
          setExpanded(detail.scrollTop <= height * (1 - SEEN))
        }}
      >
        <ViewByState controller={controller}>
          {() => (
            <>
              <header ref={top} className={styles.header}>
                {header()}
              </header>
              {children}
            </>
          )}
        </ViewByState>
      </IonContent>
    </>
  )
})

/** Something about the person, under its name. */
export const ProfileCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.card}>
    <h3>{title}</h3>
    {children}
  </section>
)

/** Stands for the posts of somebody who is no contact. */
export const LockedPosts = () => (
  <section className={styles.locked}>
    <Picture name="lock" size={80} />
    {t('get_connected_to_see_post')}
  </section>
)
