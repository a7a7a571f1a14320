import {type ReactNode, useEffect, useState} from 'react'
import {Button} from '#/components/Button'
import {ErrorView} from '#/components/ErrorView'
import {FaultBoundary} from '#/components/FaultBoundary'
import {warningIcon} from '#/icons/warningIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {PageScope, PageScopeProvider} from '#/state/useHolder'

/** What a page or a tab has to itself: its holders, and its faults. */
export function PageSpace({path, children}: {path: string; children: ReactNode}) {
  return (
    <FaultBoundary place={path} instead={retry => <PageFault onRetry={retry} />}>
      <OwnScope>{children}</OwnScope>
    </FaultBoundary>
  )
}

/** Inside the boundary, so that trying again begins with new holders. */
function OwnScope({children}: {children: ReactNode}) {
  const [scope] = useState(() => new PageScope())
  useEffect(() => () => scope.close(), [scope])
  return <PageScopeProvider page={scope}>{children}</PageScopeProvider>
}

function PageFault({onRetry}: {onRetry: () => void}) {
  const {t} = useTexts()
  return (
    <ErrorView icon={warningIcon} message={t('page.fault')} onRetry={onRetry}>
      {/* Which leads on to the home of whoever is signed in. */}
      <Button label={t('page.home')} look="plain" onPress={() => service(Router).restart('/login')} />
    </ErrorView>
  )
}
