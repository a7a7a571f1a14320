import type {MarkSheetFields, YearMarkSheetFields} from '#/features/mark-sheets/fragments.generated'
import type {MarkReport} from '#/features/reports/operations.generated'

/** The server's records, under the names by which the screens know them. */
export type MarkSheetInfo = MarkSheetFields
export type MarkSheetSubjectInfo = MarkSheetFields['subjects'][number]
export type MarkSheetEntryInfo = MarkSheetSubjectInfo['entries'][number]
export type YearSheetInfo = YearMarkSheetFields
export type YearSheetSubjectInfo = YearMarkSheetFields['subjects'][number]
export type MarkReportData = MarkReport
export type MarkReportCellData = MarkReport['rows'][number]['cells'][number]
export type MarkReportSubjectSummary = MarkReport['subject_stats'][number]
