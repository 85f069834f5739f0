import { observer } from 'mobx-react-lite'
import { useRef, useState, type ComponentProps, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useHasAppeared } from '@/ui/page/useHasAppeared'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import { iconOf } from '@/ui/pictures/pictures'
import { ViewByState } from '@/ui/states/ViewByState'
import styles from './ProfileView.module.css'

/** If less than this part of the header is visible, the bar shows the avatar. */
const SEEN = 1 / 3.5

interface Props {
  controller: ComponentProps<typeof ViewByState>['controller']
  /** Shown in the bar once the header is scrolled away. */
  avatar?: string
  /** What a screen reader says instead of that picture. */
  name?: string
  /** Undefined if the user can't edit the profile. */
  edit?: () => unknown
  /** Called once the person is loaded. */
  header: () => ReactNode
  children?: ReactNode
}

/** The profile page of an adult or a child: a header that collapses, and content below it. */
export const ProfileView = observer(function ProfileView(props: Props) {
  const { controller, avatar, name, edit, header, children } = props
  const [isExpanded, setExpanded] = useState(true)
  const top = useRef<HTMLElement>(null)
  const hasAppeared = useHasAppeared()
  return (
    <>
      <CustomAppBar
        title={!isExpanded && <CustomAvatar size={45} avatar={avatar} label={name} />}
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
              {hasAppeared && children}
            </>
          )}
        </ViewByState>
      </IonContent>
    </>
  )
})

/** A section with a title. */
export const ProfileCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.card}>
    <h2>{title}</h2>
    {children}
  </section>
)

/** Shown in place of the posts of people who are no contacts. */
export const LockedPosts = () => (
  <section className={styles.locked}>
    <Picture name="lock" size={80} />
    {t('get_connected_to_see_post')}
  </section>
)
