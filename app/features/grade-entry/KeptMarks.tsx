import {KeptEntries} from '#/components/KeptEntries'
import {type MarkedPlace, unsentGrades} from '#/features/grade-entry/unsentGrades'
import {useTexts} from '#/shell/texts/useTexts'

interface KeptMarksProps {
  /** For what marks are entered on the page. */
  shown?: MarkedPlace | undefined
  onOpen: (place: MarkedPlace) => void
}

/** The classes whose marks could not be saved. */
export function KeptMarks({shown, onOpen}: KeptMarksProps) {
  const {t} = useTexts()
  return (
    <KeptEntries
      unsent={unsentGrades}
      isShown={place => JSON.stringify(place) === JSON.stringify(shown)}
      nameOf={({title}) => title ?? t('Grade Entry')}
      dayOf={({day}) => day}
      state={t('gradeEntry.kept')}
      loss={t('gradeEntry.kept.delete')}
      onOpen={onOpen}
    />
  )
}
