import {KeptEntries} from '#/components/KeptEntries'
import {unsentMarks} from '#/features/attendance/unsentMarks'
import type {MarkedClass} from '#/features/attendance/useMarkedClass'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {useTexts} from '#/shell/texts/useTexts'

/** The classes that were marked and could not be submitted, on whatever day. */
export function KeptClasses({marked: {section, date, openKept}}: {marked: MarkedClass}) {
  const {t} = useTexts()
  return (
    <KeptEntries
      unsent={unsentMarks}
      isShown={place => place.section.id === section?.id && place.date === date}
      nameOf={({place}) => gradeSectionLabel(place.section)}
      dayOf={({date}) => date}
      state={t('attendance.kept')}
      loss={t('attendance.kept.delete')}
      onOpen={openKept}
    />
  )
}
