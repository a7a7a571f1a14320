import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {SelectionField} from '#/components/SelectionField'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import type {SubjectDraft} from '#/features/subjects/subjectForm'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {infoIcon} from '#/icons/infoIcon'
import {useGrades} from '#/school/academic/useSections'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface GradeOfSubjectFieldProps {
  value: string | undefined
  onChange: (gradeId: string) => void
}

/** The grade of a new subject; in some schools there are subjects without one. */
export function GradeOfSubjectField({value, onChange}: GradeOfSubjectFieldProps) {
  const {t} = useTexts()
  const page = usePage()
  const {grades, loads} = useGrades()
  const mayBeWithout = isSubjectBasedSchool(useSession())

  const options = [...(mayBeWithout ? [{id: '', name: t('Without grade')}] : []), ...grades]
  const pick = async () => {
    const picked = await showIconChoiceSheet(page, {
      title: t('Select grade'),
      icon: graduationCapIcon,
      options,
      ...(value !== undefined && {chosenId: value}),
    })
    if (picked) onChange(picked.id)
  }
  const addGrade = () => service(Router).push('/supervisor/academic-config/grades')
  const {status, error, reload} = loads
  if (status === 'failure') return <ErrorNotice error={error} onRetry={() => void reload()} />
  if (status === 'success' && grades.length === 0) {
    return <EmptyStateView message={t('No grades')} actionLabel={t('Add Grade')} onAction={addGrade} />
  }
  return (
    <SelectionField
      label={t('Grade')}
      isRequired={!mayBeWithout}
      icon={graduationCapIcon}
      hint={t('Select grade')}
      value={options.find(({id}) => id === value)?.name}
      isLoading={status === 'loading'}
      onPress={pick}
    />
  )
}

/** Says when the grade already has a subject of that name, and in which terms. */
export function NamesakeNotice({draft: {name, gradeId}}: {draft: SubjectDraft}) {
  const texts = useTexts()
  const colors = useColors()
  const ofGrade = useHolder(SubjectsBloc)
  const {subjects} = useHolderState(ofGrade)
  useLoadOfYear(
    yearId => gradeId && ofGrade.loadSubjects({academic_year_id: yearId, grade_id: gradeId}),
    [gradeId],
  )
  const wanted = normalizeArabicSearchText(name)
  const namesake =
    gradeId && wanted
      ? subjects.find(subject => normalizeArabicSearchText(subject.name) === wanted)
      : undefined
  if (!namesake) return null
  const terms = subjectTermsLabel(namesake, texts)
  return (
    <TintedNoticeRow icon={infoIcon} color={colors.amber} text={texts.t('subjectTerms.sameName', {terms})} />
  )
}
