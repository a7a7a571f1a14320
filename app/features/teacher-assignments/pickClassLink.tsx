import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {SkeletonList} from '#/components/SkeletonList'
import {Text} from '#/components/Text'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import type {SectionChoice} from '#/school/academic/records'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {classNameOf} from '#/school/students/records'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {useAddSubject} from '#/school/subjects/useAddSubject'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useLoadsOfYear} from '#/session/useLoadsOfYear'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {type PageScope, useHolderState, useOwnHolder} from '#/state/useHolder'

export interface ClassLinkChoice {
  readonly section: SectionChoice
  readonly subjects: readonly SubjectItem[]
}

/** Lets the user choose a section and some of its subjects; undefined when a sheet is left. */
export async function pickClassLink(page: PageScope): Promise<ClassLinkChoice | undefined> {
  const section = await showSectionPickerSheet(page)
  if (!section) return undefined
  const subjects = await pickSubjectsOfSection(page, section)
  return subjects && {section, subjects}
}

/** Lets the user tick some of the subjects of a section's grade; undefined when the sheet is left. */
const pickSubjectsOfSection = (page: PageScope, section: SectionChoice) =>
  openSheet<readonly SubjectItem[]>(page, close => <SubjectsSheet section={section} onDone={close} />)

interface SubjectsSheetProps {
  section: SectionChoice
  onDone: (subjects: readonly SubjectItem[]) => void
}

function SubjectsSheet({section, onDone}: SubjectsSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const holder = useOwnHolder(() => new SubjectsBloc())
  const {subjects} = useHolderState(holder)
  const loads = useLoadsOfYear(holder, 'subjects')
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  useLoadOfYear(academic_year_id => holder.loadSubjects({academic_year_id, grade_id: section.grade?.id}))
  const addFirst = useAddSubject(holder, section.grade?.id)
  const tick = (id: string, isTicked: boolean) => {
    const next = new Set(chosen)
    if (isTicked) next.add(id)
    else next.delete(id)
    setChosen(next)
  }
  const content = () => {
    if (loads.status === 'failure') return <ErrorView error={loads.error} onRetry={loads.reload} />
    if (loads.status !== 'success') return <SkeletonList count={5} itemHeight={48} />
    if (subjects.length === 0) {
      return (
        <EmptyListView
          icon={bookOpenIcon}
          message={t('No subjects')}
          actionLabel={t('Add subject')}
          onAction={addFirst}
        />
      )
    }
    return subjects.map(subject => (
      <CheckRow
        key={subject.id}
        title={subject.name}
        detail={subject.is_whole_year ? undefined : subjectTermsLabel(subject, texts)}
        value={chosen.has(subject.id)}
        onChange={isTicked => tick(subject.id, isTicked)}
      />
    ))
  }
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <View>
        <Text role="heading" variant="title">
          {t('Select subject')}
        </Text>
        <Text tone="muted">{classNameOf({section})}</Text>
      </View>
      <SheetScroll isLast={false} contentContainerStyle={{minHeight: 200}}>
        {content()}
      </SheetScroll>
      <Button
        isWide
        isDisabled={chosen.size === 0}
        label={t('subjectPicker.multi.done', {count: chosen.size})}
        onPress={() => onDone(subjects.filter(({id}) => chosen.has(id)))}
      />
    </View>
  )
}
