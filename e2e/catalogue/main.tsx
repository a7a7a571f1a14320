import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'
import '#/main'

// In the places of the sign-in pages, where everybody may go.
const table = entranceRoutes as Map<string, Route>
table.set('/login', {
  path: '/login',
  screen: async () => (await import('./CatalogueScreen')).CatalogueScreen,
})
// At `/login-password` stands a long list; at `/login-password?table` and `?form` what takes a page of its own.
const screens: Record<string, Route['screen']> = {
  '': async () => (await import('./LongListScreen')).LongListScreen,
  '?table': async () => (await import('./LargeTableScreen')).LargeTableScreen,
  '?map': async () => (await import('./MapScreen')).MapScreen,
  '?form': async () => (await import('./FormExampleScreen')).FormExampleScreen,
}
// Phones have no address.
const search = globalThis.location?.search ?? ''
table.set('/login-password', {path: '/login-password', screen: screens[search] ?? screens['']!})
