import {View} from 'react-native'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {HeaderCard} from '#/components/HeaderCard'
import {NumberField} from '#/components/NumberField'
import {SectionHeader} from '#/components/SectionHeader'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Stepper} from '#/components/Stepper'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {GradeOfSubjectField, NamesakeNotice} from '#/features/subjects/GradeOfSubjectField'
import {ScaleField, useScale} from '#/features/subjects/ScaleField'
import {SubjectTermsField} from '#/features/subjects/SubjectTermsField'
import {draftOf, newSubject, problemOf, type SubjectDraft, wholeYear} from '#/features/subjects/subjectForm'
import {useSaveSubject} from '#/features/subjects/useSaveSubject'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {booksIcon} from '#/icons/booksIcon'
import {useLacksYear} from '#/school/academic/useLacksYear'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The place of a new subject, as far as it is known. */
export interface NewSubjectPlace {
  /** Empty when the list shows subjects without a grade: that is no choice for the new one. */
  readonly gradeId?: string | undefined
  readonly termId?: string | undefined
}

export function SubjectCreateScreen({
  extra: {gradeId, termId} = {},
}: ScreenProps<NewSubjectPlace | undefined>) {
  const session = useSession()
  const ofTerm = termId ?? session.currentTermId
  const terms = isSubjectBasedSchool(session) ? {isWholeYear: false, ids: ofTerm ? [ofTerm] : []} : wholeYear
  return <SubjectForm opened={{...newSubject(terms), gradeId: gradeId || undefined}} />
}

export const SubjectEditScreen = ({extra: subject}: ScreenProps<SubjectItem>) => (
  <SubjectForm subject={subject} opened={draftOf(subject)} />
)

interface SubjectFormProps {
  subject?: SubjectItem
  /** The form's fields without the user's changes. */
  opened: SubjectDraft
}

function SubjectForm({subject, opened}: SubjectFormProps) {
  const texts = useTexts()
  const isLarge = useIsTextLarge()
  const {t} = texts
  const subjects = useHolder(SubjectsBloc)
  const {currentAcademicYearId: academic_year_id} = useSession()
  const form = useForm(['subject-save', subject?.id ?? opened.gradeId], opened, {
    isNew: !subject,
    shown: useHolderState(subjects).subjects,
    list: ({gradeId}) => subjects.listSubjects({academic_year_id, grade_id: gradeId || undefined}),
    describe: one => [one.name, one.grade?.name, subjectTermsLabel(one, texts)],
  })
  const lacksYear = useLacksYear()
  const {change} = form
  const draft = {...form.fields, scaleId: useScale(form.fields)}
  const lacksScale = draft.grading_method === 'DESCRIPTIVE' && !draft.scaleId
  const {save, termsError, forgetTermsError} = useSaveSubject(form, subject)

  const title = t(subject ? 'Edit Subject' : 'New Subject')
  const onSave = async () => {
    if (!draft.name.trim()) return showFieldRequiredWarning(t('Subject'))
    const problem = problemOf(draft)
    if (problem) return showAppSnackbar(t(problem), 'warning')
    await save(draft)
  }
  return (
    <FormScreen
      form={form}
      title={title}
      onSave={onSave}
      isReady={draft.name.trim() !== '' && !lacksScale && (!lacksYear || !!subject)}
    >
      <HeaderCard icon={booksIcon} title={title} subtitle={t('Subjects')} />
      <SectionHeader title={t('Subject')}>
        <TextField
          label={t('Subject')}
          isRequired
          icon={bookOpenIcon}
          value={draft.name}
          onChange={name => change({name})}
          autoFocus={!subject}
        />
        {subject ? null : (
          <>
            <NamesakeNotice draft={draft} />
            <GradeOfSubjectField value={draft.gradeId} onChange={gradeId => change({gradeId})} />
          </>
        )}
        <SubjectTermsField
          value={draft.terms}
          error={termsError}
          onChange={chosen => {
            forgetTermsError()
            change({terms: chosen})
          }}
        />
      </SectionHeader>
      <SectionHeader title={t('Grading Method')}>
        <SegmentedChoice
          label={t('Grading Method')}
          options={[
            {value: 'NUMERIC', label: t('Numeric')},
            {value: 'DESCRIPTIVE', label: t('Descriptive')},
          ]}
          value={draft.grading_method}
          onChange={grading_method => change({grading_method})}
        />
        {draft.grading_method === 'DESCRIPTIVE' ? (
          <ScaleField value={draft.scaleId} onChange={scaleId => change({scaleId})} />
        ) : (
          <View style={{flexDirection: isLarge ? 'column' : 'row', gap: space.medium}}>
            <View style={isLarge ? undefined : {flex: 1}}>
              <NumberField
                label={t('Max Grade')}
                hint="100"
                hasFraction
                value={draft.max_grade}
                onChange={max_grade => change({max_grade})}
              />
            </View>
            <View style={isLarge ? undefined : {flex: 1}}>
              <NumberField
                label={t('Passing Grade')}
                hint="50"
                hasFraction
                value={draft.passing_grade}
                onChange={passing_grade => change({passing_grade})}
              />
            </View>
          </View>
        )}
      </SectionHeader>
      <SectionHeader title={t('Timetable')}>
        <View style={{flexDirection: 'row', alignItems: 'center'}}>
          <Text grow>{t('Sessions per week')}</Text>
          <Stepper
            label={t('Sessions per week')}
            value={draft.sessions_per_week}
            from={0}
            to={Number.POSITIVE_INFINITY}
            onChange={sessions_per_week => change({sessions_per_week})}
          />
        </View>
      </SectionHeader>
    </FormScreen>
  )
}
