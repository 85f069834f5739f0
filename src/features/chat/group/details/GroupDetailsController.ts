import { computed, computedStruct } from 'mobx'
import { formatPattern } from '@/core/dates/datePattern'
import { find } from '@/core/registry'
import { t, translations } from '@/core/texts/translations'
import { ImageUtils } from '@/platform/device/ImageUtils'
import { StateController } from '@/ui/controllers/StateController'
import { showDualButtonDialog } from '@/ui/dialogs/DualButtonDialog'
import { showActions } from '@/ui/dialogs/showActions'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { ChatUserModel } from '../../people/ChatUserModel'
import { ownMember } from '../../people/ownMember'
import { changeGroup } from '../changeGroup'
import { MOST_MEMBERS } from '../groupLimits'
import { GroupMembers } from '../GroupMembers'
import { GroupModel } from '../GroupModel'
import { mayManage } from '../mayManage'

type Role = 'admin' | 'member' | undefined

interface Person {
  userNo: string
  name: string
  /** The member's role when the user opened the menu. */
  role: Role
}

interface MemberChange {
  question: string
  confirm: string
  /** The sentence for a failure, before the reason. */
  failure: string
  change: () => Promise<void>
}

/** The details of a group, and what the user may do there. */
export class GroupDetailsController extends StateController {
  private readonly userNo = find('Session').fireStoreUserNo ?? ''
  private readonly members = new GroupMembers({ areAdults: true })

  constructor(readonly groupId: string) {
    super()
  }

  override onClose(): void {
    super.onClose()
    this.members.close()
  }

  /**
   * Empty if the user isn't a member. Leaves out `data`, which changes at each member's visit and would
   * redraw hundreds of rows.
   */
  @computedStruct get group(): GroupModel {
    const group = find('ChatroomListController').getGroup(this.groupId)
    return { ...(group ?? GroupModel.create()), data: {} }
  }

  get isCreator(): boolean {
    return this.group.createdby === this.userNo
  }

  get isAdmin(): boolean {
    return this.group.adminlist.includes(this.userNo)
  }

  get mayAddMembers(): boolean {
    return this.isAdmin && this.group.memberslist.length < MOST_MEMBERS
  }

  get mayRemoveIcon(): boolean {
    return this.isCreator && this.isAdmin && !!this.group.photourl
  }

  /** The members' user numbers, administrators first. */
  @computed get people(): readonly string[] {
    const { adminlist, memberslist } = this.group
    return [...new Set([...adminlist, ...memberslist])]
  }

  /** Undefined until it is loaded. The first call starts loading it. */
  profileOf(userNo: string): ChatUserModel | undefined {
    return userNo === this.userNo ? ownMember() : this.members.get(userNo)
  }

  mayManage(userNo: string): boolean {
    return mayManage(this.group, this.userNo, userNo)
  }

  /** Says who created the group, and when. */
  @computed get creationLine(): string {
    const { createdby, createdon } = this.group
    const isKorean = translations.languageOnScreen === 'ko'
    const date = createdon && formatPattern(createdon, isKorean ? 'yyyy-MM-dd' : 'dd/MM/yyyy', 'en')
    const creator = this.isCreator
      ? t('createdbyu')
      : `${t('createdby')} \u2066${createdby ?? ''}\u2069`
    return (isKorean ? [date, creator] : [creator, date]).filter(Boolean).join(', ')
  }

  manage(userNo: string, name: string): Promise<void> {
    const person = { userNo, name, role: this.roleOf(userNo) }
    return showActions(name, [
      {
        name: t('removefromgroup'),
        icon: 'leave-group',
        isGrave: true,
        act: () => this.removeFromGroup(person),
      },
      person.role === 'admin'
        ? { name: t('removeasadmin'), icon: 'user', act: () => this.removeAsAdmin(person) }
        : { name: t('setasadmin'), icon: 'whitelist', act: () => this.setAsAdmin(person) },
    ])
  }

  /** Lets the user pick a picture. The picker stays open until the group has it. */
  async changeIcon(): Promise<void> {
    await find('Navigator').open('/SingleImagePicker', {
      title: t('pickimage'),
      callback: (picture) =>
        changeGroup(
          async () =>
            find('GroupService').changeIcon(this.groupId, await ImageUtils.compressImage(picture)),
          () => t('erroroccured'),
        ),
    })
  }

  async removeIcon(): Promise<void> {
    await changeGroup(
      () => find('GroupService').removeIcon(this.groupId),
      () => t('erroroccured'),
    )
  }

  private removeFromGroup(person: Person): Promise<void> {
    return this.changeMember(person, {
      question: t('removefromgroup'),
      confirm: t('remove'),
      failure: t('Failed to remove ! \nError occured -'),
      change: () => find('GroupService').removeMember(this.groupId, person.userNo),
    })
  }

  private setAsAdmin(person: Person): Promise<void> {
    return this.changeMember(person, {
      question: t('setasadmin'),
      confirm: t('confirm'),
      failure: t('Failed to set as Admin ! \nError occured -'),
      change: () => find('GroupService').setAsAdmin(this.groupId, person.userNo),
    })
  }

  private removeAsAdmin(person: Person): Promise<void> {
    return this.changeMember(person, {
      question: t('removeasadmin'),
      confirm: t('confirm'),
      failure: t('Failed to remove as Admin ! \nError occured -'),
      change: () => find('GroupService').removeAsAdmin(this.groupId, person.userNo),
    })
  }

  private async changeMember({ userNo, name, role }: Person, asked: MemberChange): Promise<void> {
    const { question: title, confirm, failure, change } = asked
    if (!(await showDualButtonDialog({ title, message: name, confirm, isGrave: true }))) return
    // Somebody else may have changed the person's role meanwhile, or removed the person.
    if (!this.mayManage(userNo) || this.roleOf(userNo) !== role)
      return ToastUtils.showToastAlert(t('erroroccured'))
    await changeGroup(change, (reason) => `${failure}${reason}`)
  }

  private roleOf(userNo: string): Role {
    const { adminlist, memberslist } = this.group
    if (adminlist.includes(userNo)) return 'admin'
    return memberslist.includes(userNo) ? 'member' : undefined
  }
}
