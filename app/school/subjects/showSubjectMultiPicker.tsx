import {useState} from 'react'
import {ScrollView, useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {openSheet} from '#/components/floating/openSheet'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {RowName} from '#/components/rowName'
import {SearchField} from '#/components/SearchField'
import {SkeletonList} from '#/components/SkeletonList'
import {Text} from '#/components/Text'
import {useAskBeforeDismissing} from '#/components/useAskBeforeDismissing'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {checksIcon} from '#/icons/checksIcon'
import {groupSubjectsByGrade, type SubjectsOfGrade} from '#/school/subjects/groupSubjectsByGrade'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useSession} from '#/session/useSession'
import {useTeacherAssignments} from '#/session/useTeacherAssignments'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {equalValues} from '#/state/equalValues'
import {type PageScope, useHolderState, useOwnHolder} from '#/state/useHolder'
import type {Loads} from '#/state/useLoads'

interface SubjectMultiPickerOptions {
  /** Ticked from the start. */
  selectedIds?: Iterable<string>
  excludedIds?: ReadonlySet<string>
  /** Offers to tick at once the subjects with this name in all grades. */
  referenceName?: string | undefined
}

/** Lets the user tick several of this year's subjects, teachers of their own; undefined when the sheet is left. */
export const showSubjectMultiPicker = (
  page: PageScope,
  options: SubjectMultiPickerOptions = {},
): Promise<readonly SubjectItem[] | undefined> =>
  openSheet<readonly SubjectItem[]>(page, close => <SubjectMultiPicker {...options} onDone={close} />)

interface SubjectMultiPickerProps extends SubjectMultiPickerOptions {
  onDone: (subjects?: readonly SubjectItem[]) => void
}

function SubjectMultiPicker({
  selectedIds = [],
  excludedIds,
  referenceName = '',
  onDone,
}: SubjectMultiPickerProps) {
  const {t} = useTexts()
  const {height} = useWindowDimensions()
  const {subjects, loads} = useSubjectsOffered(excludedIds)
  const [opened] = useState<ReadonlySet<string>>(() => new Set(selectedIds))
  const [selected, setSelected] = useState(opened)
  useAskBeforeDismissing(!equalValues(selected, opened), false, () => onDone())
  const [query, setQuery] = useState('')
  const tick = (changed: readonly SubjectItem[], isTicked: boolean) => {
    const next = new Set(selected)
    for (const {id} of changed) isTicked ? next.add(id) : next.delete(id)
    setSelected(next)
  }
  const isReady = loads.status === 'success'
  return (
    <View style={{flexShrink: 1, height: height * 0.85, gap: space.medium}}>
      <View style={{flexDirection: 'row', alignItems: 'center', minHeight: 48}}>
        <Text role="heading" variant="title" grow>
          {t('subjectPicker.multi.title')}
        </Text>
        {selected.size > 0 ? (
          <Button
            look="plain"
            label={t('subjectPicker.multi.clearAll')}
            onPress={() => setSelected(new Set())}
          />
        ) : null}
      </View>
      <SearchField hint={t('Search')} onChange={setQuery} />
      <SameName name={referenceName} subjects={subjects} onTick={same => tick(same, true)} />
      <ScrollView contentContainerStyle={{flexGrow: 1}} keyboardShouldPersistTaps="handled">
        {isReady ? (
          <Grades
            grades={groupSubjectsByGrade(query, subjects)}
            isTicked={({id}) => selected.has(id)}
            onTick={tick}
          />
        ) : loads.status === 'failure' ? (
          <ErrorView error={loads.error} onRetry={loads.reload} />
        ) : (
          <SkeletonList count={6} itemHeight={48} />
        )}
      </ScrollView>
      <Button
        isWide
        isDisabled={!isReady}
        label={t('subjectPicker.multi.done', {count: selected.size})}
        onPress={() => onDone(subjects.filter(({id}) => selected.has(id)))}
      />
    </View>
  )
}

/** This year's subjects; for teachers, those they teach. */
function useSubjectsOffered(excludedIds?: ReadonlySet<string>) {
  const isTeacher = isCurrentUserTeacher(useSession())
  const {teacherAssignments, loads: assignmentLoads} = useTeacherAssignments()
  const holder = useOwnHolder(() => new SubjectsBloc())
  const {subjects} = useHolderState(holder)
  useLoadOfYear(yearId => holder.loadSubjects({academic_year_id: yearId}))
  const subjectLoads = useLoadsOfYear(holder, 'subjects')
  const loads: Loads = isTeacher && subjectLoads.status === 'success' ? assignmentLoads : subjectLoads
  const taught = new Set(teacherAssignments.map(({subject}) => subject.id))
  return {
    loads,
    subjects: subjects.filter(({id}) => (!isTeacher || taught.has(id)) && !excludedIds?.has(id)),
  }
}

interface SameNameProps {
  name: string
  subjects: readonly SubjectItem[]
  onTick: (subjects: readonly SubjectItem[]) => void
}

function SameName({name, subjects, onTick}: SameNameProps) {
  const {t} = useTexts()
  const wanted = normalizeArabicSearchText(name)
  const same = wanted ? subjects.filter(subject => normalizeArabicSearchText(subject.name) === wanted) : []
  if (same.length === 0) return null
  return (
    <Button
      look="plain"
      isFlush
      icon={checksIcon}
      label={`${t('assessment.copy.sameNameAllGrades')} (${same.length})`}
      onPress={() => onTick(same)}
    />
  )
}

interface GradesProps {
  grades: readonly SubjectsOfGrade[]
  isTicked: (subject: SubjectItem) => boolean
  onTick: (subjects: readonly SubjectItem[], isTicked: boolean) => void
}

function Grades({grades, isTicked, onTick}: GradesProps) {
  const texts = useTexts()
  if (grades.length === 0) {
    return <EmptyListView icon={bookOpenIcon} message={texts.t('subjectPicker.multi.empty')} />
  }
  return grades.map(({gradeName, subjects}) => (
    <View key={gradeName}>
      <SubjectGroupHeader
        label={gradeName || texts.t('subjectPicker.multi.noGrade')}
        isAllSelected={subjects.every(isTicked)}
        onToggle={value => onTick(subjects, value)}
      />
      {subjects.map(subject => (
        <CheckRow
          key={subject.id}
          title={subject.name}
          detail={subject.is_whole_year ? undefined : subjectTermsLabel(subject, texts)}
          value={isTicked(subject)}
          onChange={value => onTick([subject], value)}
        />
      ))}
    </View>
  ))
}

interface SubjectGroupHeaderProps {
  label: string
  isAllSelected: boolean
  onToggle: (isSelected: boolean) => void
}

function SubjectGroupHeader({label, isAllSelected, onToggle}: SubjectGroupHeaderProps) {
  const {t} = useTexts()
  const action = t(isAllSelected ? 'subjectPicker.multi.clearAll' : 'subjectPicker.multi.selectAll')
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', paddingTop: space.medium}}>
      <Text role="heading" weight="bold" grow>
        {label}
      </Text>
      <RowName name={label}>
        <Button look="plain" label={action} onPress={() => onToggle(!isAllSelected)} />
      </RowName>
    </View>
  )
}
