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

/** px that a finger may move during a tap. */
const TREMBLE = 6

/** One side's camera, full screen or as the small picture, which can be dragged and tapped. */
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

/** Drags the small picture. The click at the end of a drag isn't a tap. */
function useDrag(call: VideoCallController) {
  const finger = useRef({ x: 0, y: 0, way: 0, isDown: false })
  return {
    onPointerDown({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent) {
      currentTarget.setPointerCapture(pointerId)
      finger.current = { x, y, way: 0, isDown: true }
    },
    onPointerMove({ clientX: x, clientY: y }: PointerEvent) {
      const last = finger.current
      if (!last.isDown) return
      const moved = { x: x - last.x, y: y - last.y }
      finger.current = { ...last, x, y, way: last.way + Math.hypot(moved.x, moved.y) }
      call.onDragUpdate(moved)
    },
    onPointerUp() {
      finger.current.isDown = false
      call.onDragEnd({ width: innerWidth, height: innerHeight })
    },
    onClick() {
      if (finger.current.way < TREMBLE) call.onSwapVideo()
    },
  }
}
