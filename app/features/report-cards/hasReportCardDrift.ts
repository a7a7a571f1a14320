import type {ReportCardDetail} from '#/features/report-cards/records'

type Sheet = {readonly overall_percentage: number | null}

interface CardWithSheet extends Pick<ReportCardDetail, 'gpa'> {
  readonly mark_sheet: Sheet | null
  readonly year_mark_sheet: Sheet | null
}

/** Whether the marks have changed since the card was issued: its average is no longer that of the marks. */
export function hasReportCardDrift({gpa, mark_sheet, year_mark_sheet}: CardWithSheet): boolean {
  const sheet = year_mark_sheet ?? mark_sheet
  if (!sheet) return false
  const {overall_percentage: live} = sheet
  if (live === null || gpa === null) return live !== gpa
  return Math.round(live * 100) !== Math.round(gpa * 100)
}

/** Whether the card's marks were deleted since. Issued again, it would have no results any more. */
export const hasLostMarks = ({gpa, mark_sheet, year_mark_sheet}: CardWithSheet): boolean =>
  gpa !== null && (year_mark_sheet ?? mark_sheet)?.overall_percentage === null
