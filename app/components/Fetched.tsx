import {type ComponentType, Fragment, type ReactNode, useEffect, useState} from 'react'
import {View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {Spinner} from '#/components/Spinner'
import {useLoaded} from '#/shell/router/useLoaded'

interface FetchedProps<Part> {
  fetch: () => Promise<Part>
  /** Stands around the wait, and around a failure, with the way back. */
  frame?: ComponentType<{children: ReactNode}>
  children: (part: Part) => ReactNode
}

/** Draws with a part of the program that is fetched when it is first needed, or offers to try that again. */
export function Fetched<Part>({fetch, frame: Frame = Fragment, children}: FetchedProps<Part>) {
  const {part, error, retry} = useLoaded(fetch)
  if (part !== undefined) return children(part)
  if (error === undefined) return <Wait frame={Frame} />
  return (
    <Frame>
      <ErrorView error={error} onRetry={retry} />
    </Frame>
  )
}

/** In milliseconds: on a good line nobody should see the wait. */
const patience = 400

function Wait({frame: Frame}: {frame: ComponentType<{children: ReactNode}>}) {
  const [isLong, setIsLong] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), patience)
    return () => clearTimeout(timer)
  }, [])
  if (!isLong) return null
  return (
    <View aria-busy style={{flex: 1}}>
      <Frame>
        <View style={{flex: 1, alignItems: 'center', justifyContent: 'center'}}>
          <Spinner size={40} />
        </View>
      </Frame>
    </View>
  )
}
