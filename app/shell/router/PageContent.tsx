import {Fetched} from '#/components/Fetched'
import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Page} from '#/shell/router/Router'
import {fetchPart} from '#/shell/router/useLoaded'

/** Comes with all that the pages behind the sign-in have in common. */
const innerPage = async () => (await import('#/shell/router/InnerPage')).InnerPage

export function PageContent({page}: {page: Page}) {
  const entry = entranceRoutes.get(page.path)
  if (entry) return <Fetched fetch={entry.screen}>{Screen => <Screen extra={undefined as never} />}</Fetched>
  return <Fetched fetch={innerPage}>{InnerPage => <InnerPage page={page} />}</Fetched>
}

/** Has a page's part of the program at hand before it is drawn. */
export const fetchPage = ({path}: Page): Promise<unknown> =>
  fetchPart<unknown>(entranceRoutes.get(path)?.screen ?? innerPage)
