import { action, observable } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { StateController } from '@/ui/controllers/StateController'
import { mayDiscard } from '@/ui/dialogs/mayDiscard'
import { TextInput } from '@/ui/form/TextInput'
import { changeGroup } from '../changeGroup'
import { GroupModel } from '../GroupModel'
import type { GroupDetailsChange } from '../GroupService'

/** Edits the name, description and type of a group. */
export class EditGroupController extends StateController {
  private readonly before: GroupModel
  readonly controllerName: TextInput
  readonly controllerDescription: TextInput
  @observable accessor type: string | undefined

  constructor(private readonly groupId: string) {
    super()
    this.before = this.group
    const { name, description, type } = this.before
    this.controllerName = new TextInput({
      text: name,
      filter: false,
      validator: (text) => (text.trim() ? undefined : t('validdetails')),
    })
    this.controllerDescription = new TextInput({ text: description, filter: false })
    this.type = type
  }

  /** Only administrators can change who may write. */
  get mayChooseType(): boolean {
    return this.group.adminlist.includes(find('Session').fireStoreUserNo ?? '')
  }

  @action chooseType(type: string): void {
    this.type = type
  }

  /** Asks before changes are discarded. */
  async mayLeave(): Promise<boolean> {
    return Object.keys(this.changes).length === 0 || mayDiscard()
  }

  async save(): Promise<void> {
    const { changes } = this
    const isDone =
      Object.keys(changes).length === 0 ||
      (await changeGroup(
        () => find('GroupService').changeDetails(this.groupId, changes),
        (reason) => reason,
      ))
    if (isDone) await find('Navigator').backFrom('/EditGroupDetails')
  }

  private get group(): GroupModel {
    return find('ChatroomListController').getGroup(this.groupId) ?? GroupModel.create()
  }

  /** Only what the user has changed. An emptied field counts as unchanged. */
  private get changes(): GroupDetailsChange {
    const name = this.controllerName.text.trim()
    const description = this.controllerDescription.text.trim()
    const { before, type } = this
    return {
      ...(name && name !== before.name && { name }),
      ...(description && description !== before.description && { description }),
      ...(this.mayChooseType && type !== before.type && { type }),
    }
  }
}
