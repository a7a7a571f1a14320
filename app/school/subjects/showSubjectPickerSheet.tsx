import {openSheet} from '#/components/floating/openSheet'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {PickerSheet} from '#/components/PickerSheet'
import {booksIcon} from '#/icons/booksIcon'
import {plusIcon} from '#/icons/plusIcon'
import {type SubjectItem, subjectCoversTerm} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {useAddSubject} from '#/school/subjects/useAddSubject'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolderState, useOwnHolder} from '#/state/useHolder'

interface SubjectPickerOptions {
  /** Offers this grade's subjects alone. */
  gradeId?: string | undefined
  /** Leaves out subjects that are not taught in the present term. */
  currentTermOnly?: boolean
}

/** Lets the user pick one of this year's subjects; undefined when the sheet is left. */
export const showSubjectPickerSheet = (
  page: PageScope,
  options: SubjectPickerOptions = {},
): Promise<SubjectItem | undefined> =>
  openSheet<SubjectItem>(page, close => <SubjectPickerSheet {...options} onPick={close} />)

function SubjectPickerSheet({
  gradeId,
  currentTermOnly = false,
  onPick,
}: SubjectPickerOptions & {onPick: (subject: SubjectItem) => void}) {
  const texts = useTexts()
  const {currentTermId} = useSession()
  const holder = useOwnHolder(() => new SubjectsBloc())
  const {subjects} = useHolderState(holder)
  useLoadOfYear(yearId => holder.loadSubjects({academic_year_id: yearId, grade_id: gradeId}))

  const add = useAddSubject(holder, gradeId)
  const first = add && {key: 'first', label: texts.t('Add subject'), icon: plusIcon, onPick: add}
  const termId = currentTermOnly ? currentTermId : undefined
  const offered = termId ? subjects.filter(subject => subjectCoversTerm(subject, termId)) : subjects
  const detailOf = (subject: SubjectItem) =>
    [subject.grade?.name, subject.is_whole_year ? '' : subjectTermsLabel(subject, texts)]
      .filter(Boolean)
      .join(' · ')
  return (
    <PickerSheet
      title={texts.t('Select a subject')}
      icon={booksIcon}
      emptyText={texts.t('No subjects')}
      options={[
        ...offered.map(subject => ({
          key: subject.id,
          label: subject.name,
          detail: detailOf(subject),
          onPick: () => onPick(subject),
        })),
        ...(first && subjects.length === 0 ? [first] : []),
      ]}
      loads={useLoadsOfYear(holder, 'subjects')}
    />
  )
}
