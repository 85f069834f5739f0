/** A film, and whose it is. */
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
