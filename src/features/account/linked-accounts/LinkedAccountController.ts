import { action } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Queue } from '@/core/Queue'
import type { Answer } from '@/platform/http/BaseService'
import { chooseOutsideAccount } from '@/platform/linked-accounts/chooseOutsideAccount'
import type { AccountMaker } from '@/platform/linked-accounts/OutsideAccount'
import { StateListController } from '@/ui/controllers/StateListController'
import { has, lookFor, lookWhetherGone } from '@/ui/controllers/SureWrite'
import { showPositiveNegativeDialog2 } from '@/ui/dialogs/PositiveNegativeDialog2'
import { Show } from '@/ui/dialogs/Show'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { setupPassword } from '../password/setupPassword'
import { accountTypes } from './accountTypes'
import type { LinkedAccountModel } from './LinkedAccountModel'

/**
 * The Google and Facebook accounts with which the user can sign in. One way to sign in always remains.
 */
export class LinkedAccountController extends StateListController<LinkedAccountModel> {
  private readonly disconnecting = new Queue()

  loadData(): Answer<LinkedAccountModel> {
    return find('ProfileService').getLinkedAcc()
  }

  accountOf(maker: AccountMaker): LinkedAccountModel | undefined {
    return this.list.find(({ accounttype }) => accounttype === accountTypes[maker])
  }

  async connect(maker: AccountMaker): Promise<void> {
    const account = await chooseOutsideAccount(maker)
    if (!account) {
      if (maker === 'facebook') ToastUtils.showToastWarning(t('trylater'))
      return
    }
    const service = find('ProfileService')
    const { id: accountid, email } = account
    const accounttype = accountTypes[maker]
    const isLinked = await this.change(
      () => service.createLinkedAcc(accountid, accounttype, email),
      () => lookFor(service.getLinkedAcc(), has({ accountid, accounttype })),
    )
    if (isLinked) await this.reload()
  }

  /** One at a time, or two quick taps could remove the last two ways to sign in. */
  onDisconnectPress(account: LinkedAccountModel): Promise<void> {
    return this.disconnecting.add(() => this.disconnect(account))
  }

  /** Shows errors as a toast instead of a dialog. */
  protected override onResponseError(message: string): void {
    ToastUtils.showToastAlert(message)
  }

  private async disconnect(account: LinkedAccountModel): Promise<void> {
    const hasOtherWay = this.list.length > 1 || (await Show.during(() => this.hasPassword()))
    if (hasOtherWay === undefined) return
    if (!hasOtherWay) return this.proposePassword()
    const service = find('ProfileService')
    const { accountid = '', accounttype = '' } = account
    const isUnlinked = await this.change(
      () => service.deleteLinkedAcc(accountid, accounttype),
      () => lookWhetherGone(service.getLinkedAcc(), has({ accountid, accounttype })),
    )
    if (isUnlinked) this.drop(accounttype)
  }

  private async change(write: () => Answer, look: () => Answer): Promise<boolean> {
    const entity = await Show.during(() => this.writes.ensure(write, look))
    if (!this.checkEntity(entity)) return false
    ToastUtils.showToastSuccess(entity.message || t('success'))
    return true
  }

  /** Undefined if the request fails. */
  private async hasPassword(): Promise<boolean | undefined> {
    const { username = '' } = find('Session').userModel ?? {}
    const entity = await find('ContactService').searchUser(username)
    if (!this.checkEntity(entity)) return undefined
    return entity.dataList.find((user) => user.username === username)?.havePassword === true
  }

  private async proposePassword(): Promise<void> {
    const wantsPassword = await showPositiveNegativeDialog2({
      title: t('unlink_account'),
      message: t('setup_password_before_unlink'),
      positive: t('setup_password'),
      negative: t('cancel'),
    })
    if (wantsPassword) await setupPassword(find('Session').userModel?.phoneNumber ?? '')
  }

  @action private drop(accounttype: string): void {
    this.list = this.list.filter((one) => one.accounttype !== accounttype)
  }
}
