import {useEffect, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {Screen} from '#/components/Screen'
import {covered} from '#/platform/covered'
import type {Route, TabShell} from '#/shell/router/Route'
import {RouteFallbackPage} from '#/shell/router/RouteFallbackPage'
import type {Page} from '#/shell/router/Router'
import {ShownProvider, useIsShown} from '#/shell/router/shown'
import {useLoaded} from '#/shell/router/useLoaded'
import {routeTable} from '#/shell/routeTable'
import {PageScope, PageScopeProvider} from '#/state/useHolder'

/** What a page shows: one screen, or the tabs of a home. */
export function PageContent({page}: {page: Page}) {
  const entry = routeTable.get(page.path)!
  if (entry.shell) return <TabbedPage shell={entry.shell} page={page} />
  return <RouteScreen entry={entry} page={page} />
}

function RouteScreen({entry, page}: {entry: Route; page: Page}) {
  const {part: Content, error, retry} = useLoaded(entry.screen)
  if (error) {
    return (
      <Screen>
        <ErrorView error={error} onRetry={retry} />
      </Screen>
    )
  }
  if (!Content) return null
  const query = new URLSearchParams(page.location.split('?')[1])
  const argument = entry.read?.(page.extra, query) as never
  if (entry.read && argument === undefined) return <RouteFallbackPage target={entry.without} />
  return <Content extra={argument} />
}

function TabbedPage({shell, page}: {shell: TabShell; page: Page}) {
  const {part: Frame, error, retry} = useLoaded(shell.frame)
  // Fetched beside the frame, not after it.
  useLoaded(routeTable.get(page.path)!.screen)
  const [visited, setVisited] = useState<readonly Page[]>([])
  if (!visited.some(tab => tab.path === page.path)) setVisited([...visited, page])
  if (error) return <ErrorView error={error} onRetry={retry} />
  if (!Frame) return null
  return (
    <Frame path={page.path}>
      {visited.map(tab => {
        const isCurrent = tab.path === page.path
        return <TabView key={tab.path} tab={isCurrent ? page : tab} isCurrent={isCurrent} />
      })}
    </Frame>
  )
}

function TabView({tab, isCurrent}: {tab: Page; isCurrent: boolean}) {
  const [scope] = useState(() => new PageScope())
  useEffect(() => () => scope.close(), [scope])
  const isPageShown = useIsShown()
  return (
    <View {...(isCurrent ? {} : covered)} style={[StyleSheet.absoluteFill, !isCurrent && covered.style]}>
      <ShownProvider value={isCurrent && isPageShown}>
        <PageScopeProvider page={scope}>
          <RouteScreen entry={routeTable.get(tab.path)!} page={tab} />
        </PageScopeProvider>
      </ShownProvider>
    </View>
  )
}
