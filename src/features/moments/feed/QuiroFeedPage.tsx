import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomRadio } from '@/ui/form/CustomRadio'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { SettingsCard } from '@/ui/tiles/SettingsCard'
import { SwitchRow } from '@/ui/tiles/SwitchRow'
import styles from './QuiroFeedPage.module.css'

const choices = [
  { state: 'off', text: 'turn_off' },
  { state: 'on', text: 'on_mobile_data_wifi' },
  { state: 'on-wifi-only', text: 'on_wifi_only' },
] as const

/** The settings for videos in the feed. They apply at once. */
export const QuiroFeedPage = observer(function QuiroFeedPage() {
  const storage = find('LocalStorage')
  const chosen = choices.find(({ state }) => state === storage.autoPlayState)
  return (
    <>
      <CustomAppBar title={t('quiro_feed')} />
      <IonContent className={styles.page}>
        <div>
          <SettingsCard title={t('autoplay_video')}>
            <div role="radiogroup" aria-label={t('autoplay_video')} className={styles.choices}>
              {choices.map(({ state, text }) => (
                <CustomRadio
                  key={state}
                  value={state}
                  groupValue={chosen?.state}
                  onChange={(value) => storage.writeAutoPlayState(value)}
                >
                  {t(text)}
                </CustomRadio>
              ))}
            </div>
          </SettingsCard>
          {!chosen && <p className={styles.note}>{t('autoplay_not_chosen')}</p>}
          <div className={styles.card}>
            <SwitchRow
              title={t('loop_video')}
              value={storage.loopingVideoState}
              onToggle={(isLooping) => storage.writeLoopingVideoState(isLooping)}
            />
          </div>
        </div>
      </IonContent>
    </>
  )
})
