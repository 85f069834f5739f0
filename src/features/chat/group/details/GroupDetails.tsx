import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { Rows } from '@/ui/lists/Rows'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import { LoadImage } from '@/ui/pictures/LoadImage'
import { iconOf, type IconName } from '@/ui/pictures/pictures'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'
import { deleteGroup } from '../deleteGroup'
import { leaveGroup } from '../leaveGroup'
import { memberCount } from '../memberCount'
import styles from './GroupDetails.module.css'
import { GroupDetailsController } from './GroupDetailsController'
import { MemberRow } from './MemberRow'

declare module '@/core/routes' {
  interface RouteArguments {
    '/GroupDetails': { groupId: string }
  }
}

/** Shows a group's picture, description and members, with buttons for what the user may change. */
export const GroupDetails = observer(function GroupDetails() {
  const { groupId } = useArgument('/GroupDetails')
  const controller = useController(() => new GroupDetailsController(groupId))
  const { group, isAdmin, isCreator, people } = controller
  const { name = '', description, memberslist } = group
  const edit = () => find('Navigator').open('/EditGroupDetails', { groupId })
  const editForAdmins = isAdmin && <Tool icon="edit" label={t('editgroup')} onTap={edit} />
  const add = () => find('Navigator').open('/addContactsToGroup', { groupId })
  if (memberslist.length === 0)
    return (
      <>
        <CustomAppBar />
        <ViewStateBusyWidget />
      </>
    )
  return (
    <>
      <CustomAppBar
        title={
          <span className={styles.title}>
            <bdi>{name}</bdi>
            <span>{controller.creationLine}</span>
          </span>
        }
        actions={<Tool icon="edit" label={t('editgroup')} onTap={edit} />}
      />
      <IonContent className={styles.page}>
        <GroupIcon controller={controller} />
        <Card title={t('desc')} tool={editForAdmins}>
          <p dir="auto">{description || t('nodesc')}</p>
        </Card>
        <Card title={t('grouptype')} tool={editForAdmins}>
          <p>{t(group.type === 'Only Admin Messages Allowed' ? 'onlyadmin' : 'bothuseradmin')}</p>
        </Card>
        <Card
          title={memberCount(group)}
          tool={
            controller.mayAddMembers && <Tool icon="plus" label={t('add_contacts')} onTap={add} />
          }
        >
          <Rows of={people} keyOf={(userNo) => userNo}>
            {(userNo) => <MemberRow userNo={userNo} controller={controller} />}
          </Rows>
        </Card>
        <div className={styles.end}>
          {isCreator ? (
            <CustomButton look="danger" isWide onClick={() => deleteGroup(groupId, name)}>
              {t('deletegroup')}
            </CustomButton>
          ) : (
            <CustomButton look="quiet" isWide onClick={() => leaveGroup(groupId, name)}>
              {t('leavegroup')}
            </CustomButton>
          )}
        </div>
      </IonContent>
    </>
  )
})

const GroupIcon = observer(function GroupIcon(props: { controller: GroupDetailsController }) {
  const { group, isAdmin, mayRemoveIcon } = props.controller
  return (
    <div className={styles.icon}>
      <LoadImage address={group.photourl} placeholder="chat-group-icon" />
      <div className={styles.tools}>
        {isAdmin && (
          <Tool
            icon="camera"
            label={t('change_group_picture')}
            onTap={() => props.controller.changeIcon()}
          />
        )}
        {mayRemoveIcon && (
          <Tool
            icon="bin-solid"
            label={t('remove_group_picture')}
            onTap={() => props.controller.removeIcon()}
          />
        )}
      </div>
    </div>
  )
})

const Tool = (props: { icon: IconName; label: string; onTap: () => unknown }) => (
  <IconButton icon={iconOf(props.icon)!} label={props.label} onClick={() => props.onTap()} />
)

const Card = (props: { title: string; tool: ReactNode; children: ReactNode }) => (
  <section className={styles.card}>
    <header>
      <h2>{props.title}</h2>
      {props.tool}
    </header>
    {props.children}
  </section>
)
