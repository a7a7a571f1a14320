import {Fetched} from '#/components/Fetched'
import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Page} from '#/shell/router/Router'
import {fetchPart} from '#/shell/router/useLoaded'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

/** Fetches the code that all pages behind the sign-in share. */
export async function innerPage() {
  const [{InnerPage}] = await Promise.all([
    import('#/shell/router/InnerPage'),
    service(LanguageCubit).complete(),
    // Their menus and sheets open with the first tap.
    import('#/components/floating/FloatingHost'),
  ])
  return InnerPage
}

export function PageContent({page}: {page: Page}) {
  const entry = entranceRoutes.get(page.path)
  if (entry) return <Fetched fetch={entry.screen}>{Screen => <Screen extra={undefined as never} />}</Fetched>
  return <Fetched fetch={innerPage}>{InnerPage => <InnerPage page={page} />}</Fetched>
}

/** Has a page's parts of the program at hand, so that it is drawn in one go. */
export async function fetchPage({path}: Page): Promise<void> {
  const entrance = entranceRoutes.get(path)
  await fetchPart<unknown>(entrance?.screen ?? innerPage)
  if (!entrance) await (await import('#/shell/router/InnerPage')).fetchScreen(path)
}
