import { action, observableRef } from 'mobx'
import type { ReactNode } from 'react'
import { accountScope } from '@/core/accountScope'
import { findIfPresent } from '@/core/registry'

export interface DialogOptions {
  /** A sheet comes from below, a dialog stands in the middle, a page covers the screen. */
  form?: 'dialog' | 'sheet' | 'page'
  /** Whether the back button and a tap outside close it, or only the button. */
  canDismiss?: boolean | 'byBack'
  /** Asked before the back button, a tap outside or a drag closes it. */
  mayClose?: () => Promise<boolean>
  /** What a screen reader calls it. */
  label?: string
  /** Its corner radius. */
  corner?: number
  /** Stays when the account or the page closes, for messages about signing out. */
  outlivesAccount?: boolean
  /** Stays when the page below closes. */
  outlivesPage?: boolean
}

export interface OpenDialog extends DialogOptions {
  id: number
  /** The top page when it opened. */
  page?: object
  form: 'dialog' | 'sheet' | 'page'
  canDismiss: boolean | 'byBack'
  isOpen: boolean
  draw: () => ReactNode
  /** Called when the user dismisses it. */
  dismiss: () => void
  /** Dismisses it if `mayClose` agrees. */
  leave: () => Promise<void>
  onGone: () => void
}

/** The dialogs and sheets on screen, lowest first. The app root draws them. */
class DialogStack {
  @observableRef accessor dialogs: readonly OpenDialog[] = []
  private lastId = 0

  /**
   * Resolves to what the content passes to `close`, or to nothing when the user dismisses the dialog or
   * its page or account closes. It resolves before the closing animation ends. A button that cancels calls
   * `leave`, which asks `mayClose` first.
   */
  open<R = void>(
    draw: (close: (result?: R) => void, leave: () => Promise<void>) => ReactNode,
    {
      form = 'dialog',
      canDismiss = true,
      outlivesAccount,
      outlivesPage,
      ...looks
    }: DialogOptions = {},
  ): Promise<R | undefined> {
    return new Promise((resolve) => {
      const id = ++this.lastId
      const close = (result?: R) => {
        this.close(id)
        resolve(result)
        letGo?.()
      }
      const leave = async () => {
        const { mayClose } = looks
        if (!mayClose || (await mayClose())) close()
      }
      const letGo = outlivesAccount ? undefined : accountScope.hold(() => close())
      this.set([
        ...this.dialogs,
        {
          ...looks,
          id,
          page: outlivesAccount || outlivesPage ? undefined : findIfPresent('Navigator')?.page,
          form,
          canDismiss,
          isOpen: true,
          draw: () => draw(close, leave),
          dismiss: () => close(),
          leave,
          onGone: () => this.set(this.dialogs.filter((one) => one.id !== id)),
        },
      ])
    })
  }

  /** Closes dialogs whose page has closed. */
  endWithout(pages: readonly object[]): void {
    for (const { page, isOpen, dismiss } of this.dialogs)
      if (isOpen && page && !pages.includes(page)) dismiss()
  }

  /** Closes the dialogs of a page whose content has changed under them. */
  endOn(page: object): void {
    for (const one of this.dialogs) if (one.isOpen && one.page === page) one.dismiss()
  }

  private close(id: number): void {
    this.set(this.dialogs.map((one) => (one.id === id ? { ...one, isOpen: false } : one)))
  }

  @action private set(dialogs: readonly OpenDialog[]): void {
    this.dialogs = dialogs
  }
}

export const dialogStack = new DialogStack()
