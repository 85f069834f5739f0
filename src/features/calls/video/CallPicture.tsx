import { observer } from 'mobx-react-lite'
import { useRef, type PointerEvent } from 'react'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import styles from './CallPicture.module.css'
import { CameraView } from './CameraView'
import type { VideoCallController } from './VideoCallController'

interface Props {
  call: VideoCallController
  isOwn: boolean
}

/** Fingers are never quite still. */
const TREMBLE = 6

/** What one side's camera sees: over the whole screen, or small, to be moved and tapped. */
export const CallPicture = observer(function CallPicture({ call, isOwn }: Props) {
  const isMain = isOwn ? !call.isPeerThere || call.swapped : !call.swapped
  const drag = useDrag(call)
  const { engine, sideRight: right, sideBottom: bottom } = call
  return (
    <div
      className={isMain ? styles.main : styles.side}
      style={isMain ? undefined : { right, bottom }}
      {...(isMain ? { onClick: () => call.hideButtonToggle() } : drag)}
    >
      {(isOwn ? call.localVideoOn : call.remoteVideoOn) ? (
        <CameraView
          media={isOwn ? engine.ownPicture : engine.peerMedia}
          isMirrored={isOwn && call.isFacingUser}
        />
      ) : (
        <NoCamera call={call} isOwn={isOwn} isMain={isMain} />
      )}
    </div>
  )
})

function NoCamera({ call: { call }, isOwn, isMain }: Props & { isMain: boolean }) {
  return (
    <div className={styles.none}>
      {isMain && (
        <h2>
          <bdi>{isOwn ? call.callerName : call.receiverName}</bdi>
        </h2>
      )}
      <CustomAvatar size={isMain ? 120 : 40} avatar={isOwn ? call.callerPic : call.receiverPic} />
    </div>
  )
}

/** Moves the small picture; a tap makes it the large one. */
function useDrag(call: VideoCallController) {
  const finger = useRef<{ x: number; y: number; way: number }>(undefined)
  return {
    onPointerDown({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent) {
      currentTarget.setPointerCapture(pointerId)
      finger.current = { x, y, way: 0 }
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const last = finger.current
      if (!last) return
      const moved = { x: clientX - last.x, y: clientY - last.y }
      const way = last.way + Math.hypot(moved.x, moved.y)
      finger.current = { x: clientX, y: clientY, way }
      call.onDragUpdate(moved)
    },
    onPointerUp() {
      const isTap = (finger.current?.way ?? 0) < TREMBLE
      finger.current = undefined
      if (isTap) call.onSwapVideo()
      call.onDragEnd({ width: innerWidth, height: innerHeight })
    },
  }
}
