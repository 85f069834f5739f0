/** What the user took or chose: up to three pictures or one film, ready to be sent. */
export interface PickedMedia {
  files: File[]
  isVideo: boolean
  /** A picture out of the film; without it the film is as good. */
  thumbnail?: File
}
