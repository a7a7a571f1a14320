/** How round corners are. */
export const corners = {
  /** Of what stands in a row or box itself. */
  small: 8,
  /** Of boxes on a card, notices and fields. */
  medium: 12,
  /** Of cards. */
  large: 16,
  /** Of buttons, sheets, and what lies over a page or map. */
  larger: 20,
  /** Of dialogs. */
  largest: 28,
  /** Of pills, bars, dots and round buttons. */
  round: 999,
} as const

/** The opacity of what cannot be used now. */
export const faded = 0.45

/** How much of a colour lies under what stands for it, such as an icon or a warning: `withOpacity(color, tinted)`. */
export const tinted = 0.1
