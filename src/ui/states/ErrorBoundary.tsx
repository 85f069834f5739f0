import { Component, type ReactNode } from 'react'
import { reportError } from '@/core/reportError'
import { FailedPart, type Part } from './FailedPart'

interface Props {
  /** Which part this is; the error is drawn in its size. */
  part: Part
  children: ReactNode
  /** Closes a dialog that can't be drawn. */
  onClose?: () => void
  /** Runs when a broken row is tapped, besides trying again. */
  onTap?: () => unknown
}

/** Limits an error while drawing to the part of the screen that it belongs to. */
export class ErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown): void {
    reportError(`ErrorBoundary.${this.props.part}`, error)
  }

  override render(): ReactNode {
    const { part, children, onClose, onTap } = this.props
    if (!this.state.hasFailed) return children
    const tryAgain = () => {
      this.setState({ hasFailed: false })
      void onTap?.()
    }
    return <FailedPart part={part} onTryAgain={tryAgain} onClose={onClose} />
  }
}
