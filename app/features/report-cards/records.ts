import type {ReportCardFields, ReportCardListFields} from '#/features/report-cards/fragments.generated'

/** The server's records, under the names by which the screens know them. */
export type ReportCardInfo = ReportCardListFields
/** A card with its marks and remarks. */
export type ReportCardDetail = ReportCardFields

/** A term, or a whole year. */
export type CardPeriod =
  | {readonly kind: 'TERM'; readonly term_id: string}
  | {readonly kind: 'YEAR'; readonly academic_year_id: string}
