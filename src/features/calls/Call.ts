export interface Receiver {
  receiverPic: string
  /** As the page shows it from which the call is made. */
  receiverName: string
  receiverId: string
}

/** Whom to call. */
export interface Callee extends Receiver {
  /** The receiver's token, to look up their watch. */
  receiverToken: string
}

/** An outgoing call. The ids are user numbers. */
export interface Call extends Receiver {
  isVideo: boolean
  callerId: string
  callerName: string
  callerPic: string
  uuid: string
  /** The real-time channel that both sides join. */
  channelId: string
  /** The time at which it began, set by the server. The call's records are named by it. */
  timestamp?: number
}

export interface CallArguments {
  call: Call
  /** The receiver's token, to look up their watch. */
  receiverToken: string
}
