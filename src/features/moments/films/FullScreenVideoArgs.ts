/** A video and its author. */
export interface FullScreenVideoArgs {
  fullname: string
  userName: string
  avatar: string
  videoLink: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/fullscreenvideoquiromoment': FullScreenVideoArgs
  }
}
