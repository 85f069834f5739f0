import { observer } from 'mobx-react-lite'
import { AudioWave } from '@/features/media/voice/AudioWave'
import type { QuiroMomentsCommentController } from './QuiroMomentsCommentController'
import styles from './QuiroMomentsPostCommentTextField.module.css'

/** The wave and the duration of the recording so far. */
export const QuiroMomentsCommentAudioWaves = observer(function AudioWaves(props: {
  controller: QuiroMomentsCommentController
}) {
  const { voice, recordingTime } = props.controller
  return (
    <div className={styles.recording}>
      <AudioWave levels={voice.levels} height={36} spacing={2.5} />
      <span role="timer">{recordingTime}</span>
    </div>
  )
})
