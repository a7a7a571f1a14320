import type {TextKey} from '#/shell/texts/Texts'

/** The pictures for the points of a challenge. */
export const challengeIcons = {
  STAR: {label: 'challenge.icon.star', emoji: '⭐'},
  BUTTERFLY: {label: 'challenge.icon.butterfly', emoji: '🦋'},
  HEART: {label: 'challenge.icon.heart', emoji: '❤️'},
  TROPHY: {label: 'challenge.icon.trophy', emoji: '🏆'},
  ROCKET: {label: 'challenge.icon.rocket', emoji: '🚀'},
  FLOWER: {label: 'challenge.icon.flower', emoji: '🌸'},
} as const satisfies {readonly [word: string]: {readonly label: TextKey; readonly emoji: string}}

type KnownIcon = keyof typeof challengeIcons

const lookOf = (word: string | null | undefined) => challengeIcons[word as KnownIcon] ?? challengeIcons.STAR

export const challengeIconEmoji = (word: string | null | undefined): string => lookOf(word).emoji
