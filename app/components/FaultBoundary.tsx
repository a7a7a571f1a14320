import {Component, type ReactNode} from 'react'
import {reportError} from '#/shell/crashReporting'

interface FaultBoundaryProps {
  /** The place's name in the report. */
  place: string
  /** Called once for each fault, after it has been reported. */
  onFault?: () => void
  /** Stands in the place of the content; `retry` draws that anew. */
  instead?: (retry: () => void) => ReactNode
  children: ReactNode
}

/** A fault while drawing ends here: the rest of the program goes on. */
export class FaultBoundary extends Component<FaultBoundaryProps, {hasFault: boolean}> {
  override state = {hasFault: false}

  static getDerivedStateFromError = () => ({hasFault: true})

  override componentDidCatch(error: unknown, {componentStack}: {componentStack?: string | null}) {
    reportError(error, this.props.place, {details: {componentStack}})
    this.props.onFault?.()
  }

  override render() {
    const {instead, children} = this.props
    if (!this.state.hasFault) return children
    return instead?.(() => this.setState({hasFault: false}))
  }
}
