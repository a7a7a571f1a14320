import {Component, type ReactNode, useEffect, useLayoutEffect} from 'react'
import {removal} from '#/session/removal'
import {reportError} from '#/shell/crashReporting'

interface FaultBoundaryProps {
  /** Names the place in the report. */
  place: string
  /** Called once for each fault, after it has been reported. */
  onFault?: () => void
  /** Stands where the fault happened; `retry` draws the content anew. */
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
    return <Successor>{instead?.(() => this.setState({hasFault: false}))}</Successor>
  }
}

/** Takes the place of views that have failed. React removes those between these two effects. */
function Successor({children}: {children: ReactNode}) {
  useLayoutEffect(() => {
    removal.isUnasked = true
  }, [])
  useEffect(() => {
    removal.isUnasked = false
  }, [])
  return children
}
