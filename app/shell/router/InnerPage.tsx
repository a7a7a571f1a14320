import {type ReactNode, useEffect, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {Fetched} from '#/components/Fetched'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {Screen} from '#/components/Screen'
import {covered} from '#/platform/covered'
import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import {goOnForSession} from '#/shell/goOnForSession'
import {mayOpen} from '#/shell/mayOpen'
import {recoverUnknownLocation} from '#/shell/recoverUnknownLocation'
import {ClosedPage} from '#/shell/router/ClosedPage'
import {PageSpace} from '#/shell/router/PageSpace'
import type {Route} from '#/shell/router/Route'
import {RouteFallbackPage} from '#/shell/router/RouteFallbackPage'
import type {Page} from '#/shell/router/Router'
import {ShownProvider, useIsShown} from '#/shell/router/shown'
import {fetchPart, useLoaded} from '#/shell/router/useLoaded'
import {routeTable} from '#/shell/routeTable'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState} from '#/state/useHolder'

/** A page behind the sign-in: one screen, or the tabs of a home. */
export function InnerPage({page}: {page: Page}) {
  useEffect(goOnForSession, [])
  useLoadingOverlay(useHolderState(service(SessionBloc), ({status}) => status === 'signingOut'))
  const entry = routeTable.get(page.path)
  if (!entry) return <UnknownPage page={page} />
  if (entry.frame) return <TabbedPage frame={entry.frame} page={page} />
  return <RouteScreen entry={entry} page={page} />
}

/** Has a page's screen, and what stands around a tab, at hand before they are drawn. */
export async function fetchScreen(path: string): Promise<void> {
  const {frame, screen} = routeTable.get(path) ?? {}
  await Promise.all([frame && fetchPart(frame), screen && fetchPart(screen)])
}

/** A route's screen, with the argument that it reads from the page. */
function RouteScreen({entry, page}: {entry: Route; page: Page}) {
  if (!mayOpen(page.path, useSession())) return <ClosedPage />
  const {again} = entry
  const ids = page.kept?.ids
  if (!again || again === 'ids' || ids === undefined) {
    return <ReadScreen entry={entry} page={page} extra={(again && ids) ?? page.extra} />
  }
  return <FoundScreen entry={entry} page={page} find={() => again(ids as never)} />
}

function ReadScreen({entry, page, extra}: {entry: Route; page: Page; extra: unknown}) {
  const query = new URLSearchParams(page.location.split('?')[1])
  const argument = entry.read?.(extra, query) as never
  if (argument === undefined && entry.without) return <RouteFallbackPage target={entry.without} />
  return (
    <Fetched fetch={entry.screen} frame={UnknownScreen}>
      {PageScreen => <PageScreen extra={argument} />}
    </Fetched>
  )
}

/** After a reload, when the record that the page was opened with has to be asked for. */
function FoundScreen({find, ...page}: {entry: Route; page: Page; find: () => Promise<unknown>}) {
  const [fetch] = useState(() => find)
  return (
    <Fetched fetch={fetch} frame={UnknownScreen}>
      {extra => <ReadScreen {...page} extra={extra} />}
    </Fetched>
  )
}

/** Stands around a page until that knows its own title. */
function UnknownScreen({children}: {children: ReactNode}) {
  const {t} = useTexts()
  return <Screen title={t('Sudrin')}>{children}</Screen>
}

function UnknownPage({page}: {page: Page}) {
  useEffect(() => recoverUnknownLocation(page.location), [page])
  return null
}

function TabbedPage({frame, page}: {frame: NonNullable<Route['frame']>; page: Page}) {
  // The tab is fetched beside the frame around it, not after it.
  useLoaded(routeTable.get(page.path)!.screen)
  const [visited, setVisited] = useState<readonly Page[]>([])
  if (!visited.some(tab => tab.path === page.path)) setVisited([...visited, page])
  return (
    <Fetched fetch={frame}>
      {Frame => (
        <Frame path={page.path}>
          {visited.map(tab => {
            const isCurrent = tab.path === page.path
            return <TabView key={tab.path} tab={isCurrent ? page : tab} isCurrent={isCurrent} />
          })}
        </Frame>
      )}
    </Fetched>
  )
}

function TabView({tab, isCurrent}: {tab: Page; isCurrent: boolean}) {
  const isPageShown = useIsShown()
  // A driver's home leads on to a tab before it is drawn: behind that tab it is not drawn at all.
  const [wasOpened, setWasOpened] = useState(isCurrent)
  if (isCurrent && !wasOpened) setWasOpened(true)
  return (
    <View {...(isCurrent ? {} : covered)} style={[StyleSheet.absoluteFill, !isCurrent && covered.style]}>
      <ShownProvider value={isCurrent && isPageShown}>
        <PageSpace name={tab.path} path={tab.path}>
          {wasOpened ? <RouteScreen entry={routeTable.get(tab.path)!} page={tab} /> : null}
        </PageSpace>
      </ShownProvider>
    </View>
  )
}
