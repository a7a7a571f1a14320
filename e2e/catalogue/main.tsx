import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'
import '#/main'

// Takes the places of the sign-in pages, which open without a session.
const table = entranceRoutes as Map<string, Route>
table.set('/login', {
  path: '/login',
  screen: async () => (await import('./CatalogueScreen')).CatalogueScreen,
})
// At `/login-password` stands a long list; at `/login-password?table` and `?map` views that need a page of their own.
const screens: Record<string, Route['screen']> = {
  '': async () => (await import('./LongListScreen')).LongListScreen,
  '?table': async () => (await import('./LargeTableScreen')).LargeTableScreen,
  '?map': async () => (await import('./MapScreen')).MapScreen,
}
// Phones have no address bar.
const search = globalThis.location?.search ?? ''
table.set('/login-password', {path: '/login-password', screen: screens[search] ?? screens['']!})
