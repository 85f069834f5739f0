import { action, observableRef } from 'mobx'
import type { ReactNode } from 'react'

export interface DialogOptions {
  /** A sheet comes from below, a dialog stands in the middle, a page covers the screen. */
  form?: 'dialog' | 'sheet' | 'page'
  /** Whether the back button and a tap outside close it, or only the button. */
  canDismiss?: boolean | 'byBack'
  /** What a screen reader calls it. */
  label?: string
  /** The radius of its corners. */
  corner?: number
}

export interface OpenDialog extends DialogOptions {
  id: number
  form: 'dialog' | 'sheet' | 'page'
  canDismiss: boolean | 'byBack'
  isOpen: boolean
  draw: () => ReactNode
  /** The user took it away. */
  dismiss: () => void
  hasGone: () => void
}

/** The dialogs and sheets on screen, lowest first. The app root draws them. */
class DialogStack {
  @observableRef accessor dialogs: readonly OpenDialog[] = []
  private lastId = 0

  /**
   * Ends with what the dialog's content gave to `close`, or with nothing when the user took the
   * dialog away. Whoever waits goes on while it still leaves the screen.
   */
  open<R = void>(
    draw: (close: (result?: R) => void) => ReactNode,
    { form = 'dialog', canDismiss = true, ...looks }: DialogOptions = {},
  ): Promise<R | undefined> {
    return new Promise((resolve) => {
      const id = ++this.lastId
      const close = (result?: R) => {
        this.close(id)
        resolve(result)
      }
      this.set([
        ...this.dialogs,
        {
          ...looks,
          id,
          form,
          canDismiss,
          isOpen: true,
          draw: () => draw(close),
          dismiss: () => close(),
          hasGone: () => this.set(this.dialogs.filter((one) => one.id !== id)),
        },
      ])
    })
  }

  private close(id: number): void {
    this.set(this.dialogs.map((one) => (one.id === id ? { ...one, isOpen: false } : one)))
  }

  @action private set(dialogs: readonly OpenDialog[]): void {
    this.dialogs = dialogs
  }
}

export const dialogStack = new DialogStack()
