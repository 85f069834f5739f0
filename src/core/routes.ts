/**
 * The argument that a page takes, by its route name. Each page adds its own line; a page without
 * one takes none.
 */
// oxlint-disable-next-line typescript/no-empty-interface
export interface RouteArguments {}

/** What a page hands back to whoever opened it, declared beside its argument. */
// oxlint-disable-next-line typescript/no-empty-interface
export interface RouteResults {}
