interface Period {
  readonly start_date: string
  readonly end_date: string
}

/** Whether an ISO day belongs to a year, a term or a holiday: both ends do. */
export const coversDay = ({start_date, end_date}: Period, day: string): boolean =>
  start_date.slice(0, 10) <= day && day <= end_date.slice(0, 10)
