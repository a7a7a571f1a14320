import {EmptyListView} from '#/components/EmptyListView'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {GradeEntryPage} from '#/features/grade-entry/GradeEntryPage'
import {KeptMarks} from '#/features/grade-entry/KeptMarks'
import {openKeptMarks} from '#/features/grade-entry/openKeptMarks'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {pickSectionAndSubject} from '#/school/subjects/pickSectionAndSubject'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {usePage} from '#/state/useHolder'

/** Enters the marks of a section in one subject. Opened by its address alone, the page asks for both. */
export function GradeEntryScreen({extra}: ScreenProps<Pages['/supervisor/grade-entry']>) {
  const {t} = useTexts()
  const page = usePage()
  if (extra?.subjectId) return <GradeEntryPage place={{...extra, subjectId: extra.subjectId}} />

  const pick = async () => {
    const choice = await pickSectionAndSubject(page)
    if (!choice) return
    const {section, subject} = choice
    service(Router).replace('/supervisor/grade-entry', {
      subjectId: subject.id,
      subjectName: subject.name,
      sectionId: section.id,
      sectionName: gradeSectionLabel(section),
    })
  }
  return (
    <Screen title={t('Grade Entry')}>
      <PageScroll style={{gap: space.medium, flexGrow: 1}}>
        <KeptMarks onOpen={openKeptMarks} />
        <EmptyListView
          icon={notePencilIcon}
          message={t('gradeEntry.pickClass')}
          actionLabel={t('Select Section')}
          onAction={() => void pick()}
        />
      </PageScroll>
    </Screen>
  )
}
