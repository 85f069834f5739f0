/** The result of the picker: up to three pictures, or one video. */
export interface PickedMedia {
  files: File[]
  isVideo: boolean
  /** The preview picture of the video, if there is one. */
  thumbnail?: File
  /** The video was just recorded, and isn't stored anywhere else. */
  isRecording?: boolean
}
