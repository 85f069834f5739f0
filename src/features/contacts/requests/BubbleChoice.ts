import { action, observable } from 'mobx'
import { ACQUAINTANCES, type RoleModel } from '../records/RoleModel'
import { RoleChoice } from './RoleChoice'

/** The choice to join two families with a request, which needs a second press as confirmation. */
export class BubbleChoice extends RoleChoice {
  @observable accessor familyBubble: boolean
  /** The first press has been made. */
  @observable accessor confirmFamilyBubble = false

  constructor(familyBubble: boolean) {
    super()
    this.familyBubble = familyBubble
  }

  /** Acquaintances stay outside the family. */
  get isPossible(): boolean {
    return this.selectedRole?.id !== ACQUAINTANCES
  }

  get createFamilyBubble(): boolean {
    return this.familyBubble && this.isPossible
  }

  @action override select(role: RoleModel): void {
    super.select(role)
    if (!this.isPossible) this.confirmFamilyBubble = false
  }

  @action change(familyBubble: boolean): void {
    this.familyBubble = familyBubble
    if (!familyBubble) this.confirmFamilyBubble = false
  }

  /** False at the first press for a family bubble: it only asks whether the user is sure. */
  @action press(): boolean {
    if (!this.createFamilyBubble || this.confirmFamilyBubble) return true
    this.confirmFamilyBubble = true
    return false
  }
}
