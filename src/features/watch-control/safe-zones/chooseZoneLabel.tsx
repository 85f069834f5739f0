import { useState } from 'react'
import { t } from '@/core/texts/translations'
import dialog from '@/ui/dialogs/Dialog.module.css'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { TextInput } from '@/ui/form/TextInput'
import styles from './chooseZoneLabel.module.css'

const usual = ['zone_home', 'school', 'activity'] as const

/** Resolves to the chosen label, or undefined if the user cancels. */
export function chooseZoneLabel(current = ''): Promise<string | undefined> {
  return dialogStack.open<string>((close) => <ZoneLabel current={current} onClose={close} />, {
    label: t('label'),
  })
}

function ZoneLabel(props: { current: string; onClose: (label?: string) => void }) {
  const { current, onClose } = props
  const [input] = useState(() => new TextInput({ text: current, checkEmpty: true, filter: false }))
  const confirm = () => {
    const label = input.text.trim()
    if (label) onClose(label)
  }
  return (
    <div className={styles.dialog}>
      <div className={styles.usual}>
        {usual.map((name) => (
          <CustomButton key={name} look="soft" isSmall onClick={() => input.change(t(name))}>
            {t(name)}
          </CustomButton>
        ))}
      </div>
      <CustomTextField
        controller={input}
        hintText={t('enter_label')}
        look="square"
        autoFocus
        onDone={confirm}
      />
      <div className={dialog.sideBySide}>
        <CustomButton look="quiet" onClick={() => onClose()}>
          {t('cancel')}
        </CustomButton>
        <CustomButton onClick={confirm}>{t('confirm')}</CustomButton>
      </div>
    </div>
  )
}
