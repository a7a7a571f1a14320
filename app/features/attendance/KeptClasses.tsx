import {UnsentRow} from '#/components/UnsentRow'
import {unsentMarks} from '#/features/attendance/unsentMarks'
import type {MarkedClass} from '#/features/attendance/useMarkedClass'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {useTexts} from '#/shell/texts/useTexts'

/** The classes whose marks could not be sent, of all days. */
export function KeptClasses({marked: {section, date, openKept}}: {marked: MarkedClass}) {
  const {t} = useTexts()
  return unsentMarks
    .waiting()
    .filter(({place}) => place.section.id !== section?.id || place.date !== date)
    .map(({key, place}) => (
      <UnsentRow
        key={key}
        name={gradeSectionLabel(place.section)}
        state={t('attendance.kept')}
        day={place.date}
        loss={t('attendance.kept.delete')}
        onContinue={() => openKept(place)}
        onDelete={() => unsentMarks.giveUp(key)}
      />
    ))
}
