import {startTransition, useEffect, useState} from 'react'
import {reloadIfReplaced} from '#/platform/program-release'
import {reportError} from '#/shell/crashReporting'

/** Parts that have been fetched, to be drawn at once the next time. */
const fetched = new Map<unknown, unknown>()

export async function fetchPart<Part>(fetch: () => Promise<Part>): Promise<Part> {
  const part = await fetch()
  fetched.set(fetch, part)
  return part
}

/** Fetches a part of the program when a view first needs it. */
export function useLoaded<Part>(fetch: () => Promise<Part>): {
  part?: Part
  error?: unknown
  retry: () => void
} {
  const [state, setState] = useState<{part?: Part; error?: unknown}>(() =>
    fetched.has(fetch) ? {part: fetched.get(fetch) as Part} : {},
  )
  const isMissing = state.part === undefined && state.error === undefined
  useEffect(() => {
    if (!isMissing) return
    let isWanted = true
    fetchPart(fetch).then(
      part => isWanted && startTransition(() => setState({part})),
      async error => {
        reportError(error, 'useLoaded')
        if (isWanted && !(await reloadIfReplaced()) && isWanted) setState({error})
      },
    )
    return () => {
      isWanted = false
    }
  }, [fetch, isMissing])
  return {...state, retry: () => setState({})}
}
