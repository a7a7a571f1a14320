import {type ReactNode, useEffect, useState} from 'react'
import {Button} from '#/components/Button'
import {ErrorView} from '#/components/ErrorView'
import {FaultBoundary} from '#/components/FaultBoundary'
import {Resuming} from '#/components/Resuming'
import {warningIcon} from '#/icons/warningIcon'
import {Router} from '#/shell/router/Router'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {PageScopeProvider, useOuterScope} from '#/state/useHolder'

interface PageSpaceProps {
  /** Tells this space from others on the same page. */
  name: string | number
  path: string
  children: ReactNode
}

/** Gives a page or a tab its own holders, and keeps its faults from the others. */
export function PageSpace({name, path, children}: PageSpaceProps) {
  const outer = useOuterScope()
  const [resumedKey, setResumedKey] = useState<string>()
  const begin = (retry: () => void) => () => {
    outer.giveUp(name)
    setResumedKey(undefined)
    retry()
  }
  return (
    <FaultBoundary place={path} instead={retry => <PageFault onRetry={begin(retry)} />}>
      <Resuming value={{resumedKey, resume: setResumedKey}}>
        <OwnScope key={resumedKey} name={name}>
          {children}
        </OwnScope>
      </Resuming>
    </FaultBoundary>
  )
}

/** Inside the boundary, so that trying again begins with new holders. */
function OwnScope({name, children}: Omit<PageSpaceProps, 'path'>) {
  const outer = useOuterScope()
  const [scope] = useState(() => outer.begin(name))
  const isShown = useIsShown()
  useEffect(() => {
    outer.settle(name)
    return () => scope.close()
  }, [])
  useEffect(() => scope.cover(!isShown), [isShown])
  return <PageScopeProvider page={scope}>{children}</PageScopeProvider>
}

function PageFault({onRetry}: {onRetry: () => void}) {
  const {t} = useTexts()
  return (
    <ErrorView icon={warningIcon} message={t('page.fault')} onRetry={onRetry}>
      {/* The sign-in page leads on to the home of the signed-in user. */}
      <Button label={t('page.home')} look="plain" onPress={() => service(Router).restart('/login')} />
    </ErrorView>
  )
}
