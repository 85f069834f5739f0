import { createContext } from 'react'

/**
 * Resolves when the user has first opened the tab around a component. It is drawn earlier, and sends no
 * request until then.
 */
export const OpenedContext = createContext<Promise<unknown>>(Promise.resolve())
