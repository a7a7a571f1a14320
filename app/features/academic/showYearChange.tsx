import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {arrowsClockwiseIcon} from '#/icons/arrowsClockwiseIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import type {AcademicYearInfo} from '#/school/academic/records'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/**
 * Tells what a change to another year means, and leads to the page on which the students move along; true when the
 * school shall change without them.
 */
export async function showYearChange(
  page: PageScope,
  present: AcademicYearInfo,
  other: AcademicYearInfo,
): Promise<boolean> {
  const rollOver = (close: () => void) => ({
    key: 'rollover',
    label: translate('Academic Year Rollover'),
    detail: translate('term.otherYear.rollover'),
    icon: arrowsClockwiseIcon,
    onPick() {
      close()
      void service(Router).push('/supervisor/academic-config/rollover', present)
    },
  })
  const isGoing = await openSheet<true>(page, close => (
    <PickerSheet
      title={translate('term.otherYear', {year: other.name})}
      icon={calendarDotsIcon}
      options={[
        {
          key: 'only',
          label: translate('term.otherYear.go'),
          detail: translate('term.otherYear.only', {year: other.name, present: present.name}),
          onPick: () => close(true),
        },
        ...(other.start_date > present.start_date ? [rollOver(() => close())] : []),
      ]}
    />
  ))
  return isGoing === true
}
