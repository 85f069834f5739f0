/**
 * The argument of each page, by route name. Each page adds its own line; a page without one takes none.
 */
// oxlint-disable-next-line typescript/no-empty-interface
export interface RouteArguments {}

/** The result of a page for its opener, declared beside its argument. */
// oxlint-disable-next-line typescript/no-empty-interface
export interface RouteResults {}
