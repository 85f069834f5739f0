import { trashOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { AudioWave } from '@/features/media/voice/AudioWave'
import { minutesAndSeconds } from '@/features/media/voice/minutesAndSeconds'
import { SoundPlayerX } from '@/features/media/voice/SoundPlayerX'
import { useVoiceNote } from '@/features/media/voice/useVoiceNote'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetHeader } from '@/ui/dialogs/SheetHeader'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { Icon } from '@/ui/pictures/Icon'
import styles from './recordVoiceNote.module.css'

/** Longest recording that a watch plays, in seconds. */
const LONGEST = 15

/** Resolves to the recording, or undefined if the parent cancels. */
export function recordVoiceNote(): Promise<File | undefined> {
  return dialogStack.open<File>((close) => <BottomSheetRecorder onClose={close} />, {
    form: 'sheet',
    label: t('create_voicenote'),
  })
}

const BottomSheetRecorder = observer(function BottomSheetRecorder(props: {
  onClose: (recording?: File) => void
}) {
  const { onClose } = props
  const [recording, setRecording] = useState<File>()
  const { voice, button } = useVoiceNote(setRecording, LONGEST)
  // Asks for permission now, so that the first press can already record.
  useEffect(
    () => inBackground('recordVoiceNote', find('PermissionHelper').getMicrophonePermission()),
    [],
  )
  const save = () => {
    if (recording) onClose(recording)
    else ToastUtils.showToastInfo(t('record_alarm'))
  }
  return (
    <>
      <SheetHeader
        title={t('create_voicenote')}
        onCancel={() => onClose()}
        onDone={save}
        done={t('save')}
      />
      <div className={styles.recorder}>
        <div className={recording ? styles.kept : styles.wave}>
          <AudioWave levels={voice.levels} height={60} spacing={2.5} />
        </div>
        {recording ? (
          <div className={styles.player}>
            <SoundPlayerX source={recording} />
            <button
              type="button"
              className="icon-button"
              aria-label={t('delete')}
              onClick={() => setRecording(undefined)}
            >
              <Icon icon={trashOutline} />
            </button>
          </div>
        ) : (
          <>
            <output className={styles.time}>{minutesAndSeconds(voice.seconds)}</output>
            <button type="button" className={styles.hold} {...button} onPointerMove={undefined}>
              {t('record_alarm')}
            </button>
          </>
        )}
      </div>
    </>
  )
})
