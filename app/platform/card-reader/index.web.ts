import type {CardPlatform} from '#/platform/card-reader/CardPlatform'

/** Browsers read no cards. */
export const cardPlatform: CardPlatform = {
  availability: async () => 'missing',
  startSession: async () => {},
  stopSession: async () => {},
}
