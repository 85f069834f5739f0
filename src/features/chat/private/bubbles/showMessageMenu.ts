import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { showActions, type Action } from '@/ui/dialogs/showActions'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import type { OpenChat } from '../../open/OpenChat'
import { forwardMessage } from '../../forward/forwardMessage'
import { customMessage } from '../../messages/customMessage'

/** Opens the menu of a custom message. */
export async function showMessageMenu(chat: OpenChat, message: ChatMessage): Promise<void> {
  haptics.heavy()
  chat.keyboardController.hideKeyboard()
  const remove: Action = {
    name: t('dltforme'),
    icon: 'bin-solid',
    isGrave: true,
    act: () => {
      ToastUtils.showToastInfo(t('deleting'))
      return chat.repository.deleteChatMessageForSender(message, false)
    },
  }
  const forward: Action = {
    name: t('forward'),
    icon: 'arrow-forward',
    act: () => forwardMessage(message, chat.network.peerNo ?? ''),
  }
  await showActions(customMessage(message.content), message.rd ? [remove] : [remove, forward])
}
