/** How round corners are. */
export const corners = {
  /** For marks within a row or box. */
  small: 8,
  /** For boxes on a card, notices and fields. */
  medium: 12,
  /** For cards. */
  large: 16,
  /** For buttons, sheets, and panels over a page or map. */
  larger: 20,
  /** For dialogs. */
  largest: 28,
  /** For pills, bars, dots and round buttons. */
  round: 999,
} as const

/** How far things stand from each other, and from the edge of what they stand in. */
export const space = {
  /** Between lines that belong together. */
  hair: 2,
  /** Between a name and the line that describes it. */
  tiny: 4,
  /** Between an icon and its word. */
  tight: 6,
  /** Between chips, buttons and rows. */
  small: 8,
  /** Between cards and fields, and between a row's icon and its text. */
  medium: 12,
  /** Inside cards, and at the sides of a phone's page. */
  large: 16,
  /** At the sides of a wide page, and between groups. */
  larger: 24,
  /** Around what stands alone on a page. */
  largest: 32,
} as const

/** The opacity of a button or row that cannot be used now. */
export const faded = 0.45

/** How strong a colour is under an icon or a warning of that colour: `withOpacity(color, tinted)`. */
export const tinted = 0.1
