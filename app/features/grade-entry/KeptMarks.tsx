import {UnsentRow} from '#/components/UnsentRow'
import type {NamedMarks} from '#/features/grade-entry/marks'
import {type MarkedPlace, unsentGrades} from '#/features/grade-entry/unsentGrades'
import {useTexts} from '#/shell/texts/useTexts'

interface KeptMarksProps {
  /** The assessment on the page, which is left out. */
  shown?: MarkedPlace | undefined
  /** The marks in words, where their assessment was deleted. */
  read?: (place: MarkedPlace, marks: NamedMarks) => string | undefined
  onOpen: (place: MarkedPlace) => void
}

/** The classes whose marks could not be saved. */
export function KeptMarks({shown, read, onOpen}: KeptMarksProps) {
  const {t} = useTexts()
  return unsentGrades
    .waiting()
    .filter(({place}) => JSON.stringify(place) !== JSON.stringify(shown))
    .map(({key, title, place, content}) => {
      const marks = read?.(place, content)
      return (
        <UnsentRow
          key={key}
          name={title ?? t('Grade Entry')}
          state={t('gradeEntry.kept')}
          day={place.day}
          content={marks && `${t('gradeEntry.kept.deleted')}\n${marks}`}
          loss={t('gradeEntry.kept.delete')}
          onContinue={marks ? undefined : () => onOpen(place)}
          onDelete={() => unsentGrades.giveUp(key)}
        />
      )
    })
}
