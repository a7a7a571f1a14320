import {useState} from 'react'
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
  return <RouteScreen entry={entry} extra={page.extra} />
}

function RouteScreen({entry, extra}: {entry: Route; extra: unknown}) {
  const {part: Content, error, retry} = useLoaded(entry.screen)
  if (error) {
    return (
      <Screen>
        <ErrorView error={error} onRetry={retry} />
      </Screen>
    )
  }
  if (!Content) return null
  const argument = entry.read?.(extra) as never
  if (entry.read && argument === undefined) return <RouteFallbackPage target={entry.without} />
  return <Content extra={argument} />
}

interface Tab {
  readonly page: Page
  readonly scope: PageScope
}

function TabbedPage({shell, page}: {shell: TabShell; page: Page}) {
  const {part: Frame, error, retry} = useLoaded(shell.frame)
  const [visited, setVisited] = useState<readonly Tab[]>([])
  const isPageShown = useIsShown()
  if (!visited.some(tab => tab.page.path === page.path)) {
    setVisited([...visited, {page, scope: new PageScope()}])
  }
  if (error) return <ErrorView error={error} onRetry={retry} />
  if (!Frame) return null
  return (
    <Frame path={page.path}>
      {visited.map(({page: tab, scope}) => {
        const isShown = tab.path === page.path
        return (
          <View
            key={tab.path}
            {...(isShown ? {} : covered)}
            style={[StyleSheet.absoluteFill, !isShown && covered.style]}
          >
            <ShownProvider value={isShown && isPageShown}>
              <PageScopeProvider page={scope}>
                <RouteScreen entry={routeTable.get(tab.path)!} extra={isShown ? page.extra : tab.extra} />
              </PageScopeProvider>
            </ShownProvider>
          </View>
        )
      })}
    </Frame>
  )
}
