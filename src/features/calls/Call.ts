export interface Receiver {
  receiverPic: string
  /** As the page that calls knows it. */
  receiverName: string
  receiverId: string
}

/** Whom to call. */
export interface Callee extends Receiver {
  /** By which the server knows whose watch may ring. */
  receiverToken: string
}

/** A call that the user places. People go by their user numbers. */
export interface Call extends Receiver {
  isVideo: boolean
  callerId: string
  callerName: string
  callerPic: string
  uuid: string
  /** Where both sides meet. */
  channelId: string
  /** The name that the server gives it: the time at which it began. */
  timestamp?: number
}

export interface CallArguments {
  call: Call
  /** By which the server knows whose watch may ring. */
  receiverToken: string
}
