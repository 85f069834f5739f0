import { Component, type ReactNode } from 'react'
import { reportError } from '@/core/reportError'
import { FailedPart, type Part } from './FailedPart'

interface Props {
  /** What may fail here without costing more than itself. */
  part: Part
  children: ReactNode
  /** Takes a dialog away that can't be drawn. */
  onClose?: () => void
  /** What a row does that can't be drawn, beside trying again. */
  onTap?: () => unknown
}

/** Keeps an error that drawing meets to the part of the screen where it belongs. */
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
