import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {ErrorView} from '#/components/ErrorView'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SelectionField} from '#/components/SelectionField'
import {SkeletonList} from '#/components/SkeletonList'
import {contentWidth, usePageInset} from '#/components/screenSize'
import {SubjectCard} from '#/features/subjects/SubjectCard'
import {booksIcon} from '#/icons/booksIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {plusIcon} from '#/icons/plusIcon'
import {PeriodPicker} from '#/school/academic/PeriodPicker'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {useGrades} from '#/school/academic/useSections'
import {subjectCoversTerm} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {hasPermission} from '#/session/permissions'
import {isSubjectBasedSchool} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, usePage} from '#/state/useHolder'

/** A grade's subjects in a term, with their books and assessments. */
export function SubjectsScreen({extra}: ScreenProps<Pages['/supervisor/subjects']>) {
  const {t} = useTexts()
  const mayCreate = hasPermission(useSession(), 'SUBJECT_CREATE')
  const subjects = useHolder(SubjectsBloc)
  const grade = useShownGrade(extra?.gradeId)
  const [termId, setTermId] = useState<string>()
  useFeedback(subjects)
  useLoadOfYear(
    yearId =>
      grade.id !== undefined &&
      subjects.loadSubjects({academic_year_id: yearId, grade_id: grade.id || undefined}),
    [grade.id],
  )

  const content = () => {
    if (grade.loads.status === 'failure') {
      return <ErrorView error={grade.loads.error} onRetry={() => void grade.loads.reload()} />
    }
    if (grade.id === undefined) {
      return (
        <View style={{padding: space.large}}>
          <SkeletonList count={5} itemHeight={112} />
        </View>
      )
    }
    return (
      <HolderList
        holder={subjects}
        part="subjects"
        rowHeight={112}
        select={all =>
          all.filter(
            subject => (!termId || subjectCoversTerm(subject, termId)) && (grade.id || !subject.grade_id),
          )
        }
        siftedBy={termId}
        empty={{icon: booksIcon, message: t('No subjects')}}
        row={subject => <SubjectCard subject={subject} termId={termId} />}
      />
    )
  }
  return (
    <Screen
      title={t('Academic Subjects')}
      bottom={<Filters grade={grade} termId={termId} onTermChange={setTermId} />}
      action={
        mayCreate && (
          <Button
            icon={plusIcon}
            label={t('New Subject')}
            onPress={() =>
              void service(Router).push('/supervisor/subjects/create', {
                gradeId: grade.id,
                termId,
              })
            }
          />
        )
      }
    >
      {content()}
    </Screen>
  )
}

/** The chosen grade, else the school's first. Empty for the subjects without one. */
function useShownGrade(given: string | undefined) {
  const {t} = useTexts()
  const page = usePage()
  const {grades, loads} = useGrades()
  const mayBeWithout = isSubjectBasedSchool(useSession())
  const [chosenId, setChosenId] = useState(given)
  const usualId = loads.status === 'success' ? (grades[0]?.id ?? '') : undefined
  const id = chosenId ?? usualId
  const pick = async () => {
    const picked = await showGradePickerSheet(page, mayBeWithout ? {allLabel: t('Without grade')} : {})
    if (picked) setChosenId(picked.id)
  }
  const name = id === '' && mayBeWithout ? t('Without grade') : grades.find(grade => grade.id === id)?.name
  return {id, name, loads, pick}
}

interface FiltersProps {
  grade: ReturnType<typeof useShownGrade>
  termId: string | undefined
  onTermChange: (termId: string) => void
}

function Filters({grade, termId, onTermChange}: FiltersProps) {
  const {t} = useTexts()
  const inset = usePageInset()
  return (
    <View style={{alignSelf: 'center', width: '100%', maxWidth: contentWidth + 2 * inset}}>
      <View style={{paddingHorizontal: inset, paddingVertical: space.small}}>
        <SelectionField
          icon={graduationCapIcon}
          hint={t('Select grade')}
          value={grade.name}
          onPress={() => void grade.pick()}
        />
      </View>
      <View style={{paddingHorizontal: inset, paddingBottom: space.small}}>
        <PeriodPicker value={termId} onChange={onTermChange} />
      </View>
    </View>
  )
}
