import { checkmark, trashOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { SoundPlayerX } from '@/features/media/voice/SoundPlayerX'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import { Icon } from '@/ui/pictures/Icon'
import { LineRow } from '@/ui/tiles/LineRow'
import type { AlarmSoundChoice as Sound } from './AlarmSound'
import { AlarmSoundController } from './AlarmSoundController'
import styles from './AlarmSoundPage.module.css'
import { recordVoiceNote } from './recordVoiceNote'
import { ringtones } from './ringtones'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The alarm's current sound. */
    '/alarmSound': Sound | undefined
  }
  interface RouteResults {
    '/alarmSound': Sound
  }
}

/** Lets the parent choose a ringtone or record a voice note. */
export const AlarmSound = observer(function AlarmSound() {
  const before = useArgument('/alarmSound')
  const controller = useController(() => new AlarmSoundController(before))
  const { voice, selected } = controller
  const record = async () => {
    controller.stopPreview()
    const recording = await recordVoiceNote()
    if (recording) controller.keepVoice(recording)
  }
  return (
    <>
      <CustomAppBar
        title={t('sound')}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.onSoundSave()}>
            {t('save')}
          </CustomButton>
        }
      />
      <IonContent>
        <h2 className={styles.heading}>{t('voicenotes')}</h2>
        <Choice
          name={t('my_voicenote')}
          isChosen={controller.isVoiceSelected}
          onTap={() => controller.onVoiceNoteSelect()}
        />
        <div className={styles.voice}>
          {voice ? (
            <>
              <SoundPlayerX source={voice} />
              <IconButton
                icon={trashOutline}
                label={t('delete')}
                onClick={() => controller.deleteVoice()}
              />
            </>
          ) : (
            <CustomButton look="light" isSmall onClick={record}>
              {t('create')}
            </CustomButton>
          )}
        </div>
        <h2 className={styles.heading}>{t('ringtones')}</h2>
        {ringtones.map((ringtone) => (
          <Choice
            key={ringtone}
            name={t(ringtone)}
            isChosen={selected === ringtone}
            onTap={() => controller.onRingtoneSelect(ringtone)}
          />
        ))}
      </IonContent>
    </>
  )
})

function Choice(props: { name: string; isChosen: boolean; onTap: () => void }) {
  const { name, isChosen, onTap } = props
  return (
    <LineRow isChosen={isChosen} onTap={onTap}>
      <span className={styles.name}>{name}</span>
      {isChosen && <Icon icon={checkmark} className={styles.mark} />}
    </LineRow>
  )
}
