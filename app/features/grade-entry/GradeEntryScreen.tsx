import {useState} from 'react'
import {EmptyListView} from '#/components/EmptyListView'
import {Screen} from '#/components/Screen'
import {GradeEntryPage} from '#/features/grade-entry/GradeEntryPage'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {pickSectionAndSubject} from '#/school/subjects/pickSectionAndSubject'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** Enters the marks of a section in one subject. Opened by its address alone it asks which. */
export function GradeEntryScreen({extra}: ScreenProps<Pages['/supervisor/grade-entry']>) {
  const {t} = useTexts()
  const page = usePage()
  const [place, setPlace] = useState(extra)
  if (place?.subjectId) return <GradeEntryPage place={{...place, subjectId: place.subjectId}} />

  const pick = async () => {
    const choice = await pickSectionAndSubject(page)
    if (!choice) return
    const {section, subject} = choice
    setPlace({
      subjectId: subject.id,
      subjectName: subject.name,
      sectionId: section.id,
      sectionName: gradeSectionLabel(section),
    })
  }
  return (
    <Screen title={t('Grade Entry')}>
      <EmptyListView
        icon={notePencilIcon}
        message={t('gradeEntry.pickClass')}
        actionLabel={t('Select Section')}
        onAction={() => void pick()}
      />
    </Screen>
  )
}
