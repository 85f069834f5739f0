import { useLayoutEffect, useRef } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { helpDeskAddress } from './helpDeskAddress'
import styles from './HelpDeskWindow.module.css'

/** Shows the conversation, and resolves when the user closes it. */
export async function openHelpDeskWindow(): Promise<void> {
  await dialogStack.open(
    (close) => (
      <div className={styles.window}>
        <CustomAppBar title={t('helpdesk')} onBack={() => close()} />
        <Conversation />
      </div>
    ),
    { form: 'page', label: t('helpdesk') },
  )
}

function Conversation() {
  const frame = useRef<HTMLIFrameElement>(null)
  // A normal effect would be too late: the page could report that it is ready before anybody listens.
  useLayoutEffect(() => find('HelpDeskClient').open(frame.current!), [])
  return (
    <iframe
      ref={frame}
      className={styles.conversation}
      title={t('helpdesk')}
      src={helpDeskAddress()}
    />
  )
}
