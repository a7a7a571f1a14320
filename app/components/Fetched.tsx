import type {ReactNode} from 'react'
import {ErrorView} from '#/components/ErrorView'
import {useLoaded} from '#/shell/router/useLoaded'

interface FetchedProps<Part> {
  fetch: () => Promise<Part>
  children: (part: Part) => ReactNode
}

/** Draws with a part of the program that is fetched when it is first needed, or offers to try that again. */
export function Fetched<Part>({fetch, children}: FetchedProps<Part>) {
  const {part, error, retry} = useLoaded(fetch)
  if (error) return <ErrorView error={error} onRetry={retry} />
  return part === undefined ? null : children(part)
}
