import {formatDateMedium} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {warningIcon} from '#/icons/warningIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, useLoad} from '#/state/useHolder'

/** A student who joins after a year’s last day would be entered into the old year, and move up with its students. */
export function YearEndedNotice() {
  const {t, language} = useTexts()
  const colors = useColors()
  const today = useToday()
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  const {currentAcademicYearId} = useSession()
  useLoad(() => calendar.ensureYearsLoaded())
  const year = years.find(({id}) => id === currentAcademicYearId)
  if (!year || today <= year.end_date.slice(0, 10)) return null
  const date = formatDateMedium(year.end_date, language)
  return (
    <TintedNoticeRow
      icon={warningIcon}
      color={colors.warning}
      text={t('years.hasEnded', {year: year.name, date})}
    />
  )
}
