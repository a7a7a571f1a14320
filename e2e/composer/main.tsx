import '#/main'
import {NfcCardReader} from '#/features/cards/NfcCardReader'
import {ScriptedCards} from '#/platform/card-reader/ScriptedCards'
import {entranceRoutes} from '#/shell/entranceRoutes'
import type {Route} from '#/shell/router/Route'
import {provideService} from '#/shell/service'

const added: readonly Route[] = [
  {path: '/composer', screen: async () => (await import('./ComposerScreen')).ComposerScreen},
  {path: '/edit-newest', screen: async () => (await import('./EditNewestScreen')).EditNewestScreen},
]

// Before the program has started: its first page may be one of these.
const table = entranceRoutes as Map<string, Route>
for (const route of added) table.set(route.path, route)

// A browser has no card reader: tests hold cards to the page.
const cards = new ScriptedCards()
provideService(NfcCardReader, new NfcCardReader(cards))
Object.assign(globalThis, {cards})
