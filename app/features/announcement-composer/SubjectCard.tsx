import {FoldingSection} from '#/components/FoldingSection'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {IconLine} from '#/components/IconLine'
import {SelectionField} from '#/components/SelectionField'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {typeNeedsSubject} from '#/features/post-types/targetScopes'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {pickSubjectWithGrade} from '#/school/subjects/pickSubjectWithGrade'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** The subject of the announcement, if it has one. */
export function SubjectCard() {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const {composer, draft} = useComposer()
  const [subject] = draft.selectedSubjects
  const isNeeded = typeNeedsSubject(draft.postType)
  const pickComposerSubject = async () => {
    const assignments = isCurrentUserTeacher(session) ? session.teacherAssignments : undefined
    if (assignments?.length === 0 && session.teacherAssignmentsLoaded) {
      return showAppSnackbar(t('notif.subject.none'), 'warning')
    }
    const chosen = await pickSubjectWithGrade(page, {
      currentTermOnly: true,
      ...(assignments && {assignments}),
    })
    if (chosen) await composer.chooseSubject(chosen)
  }
  return (
    <FoldingSection
      icon={bookOpenIcon}
      title={t('Subject')}
      isRequired={isNeeded}
      summary={subject?.label}
      isAlwaysOpen={isNeeded || subject !== undefined}
    >
      <SelectionField
        icon={bookOpenIcon}
        hint={t('Select a subject')}
        value={subject && (subject.label || t('notif.target.kept'))}
        onPress={pickComposerSubject}
        onClear={isNeeded ? undefined : () => void composer.chooseSubject(undefined)}
      />
      {subject ? <IconLine text={t('composer.subject.drivesAudience')} /> : null}
    </FoldingSection>
  )
}
