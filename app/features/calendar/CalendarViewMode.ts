/** In the order in which the switch goes round. */
export const calendarViewModes = ['day', 'week', 'month'] as const

export type CalendarViewMode = (typeof calendarViewModes)[number]
