import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {useFeedback} from '#/components/floating/useFeedback'
import {percentText} from '#/components/format/percentText'
import {termKindLabel} from '#/components/format/termLabels'
import {HolderView} from '#/components/HolderView'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {MarkSheetBloc} from '#/features/mark-sheets/MarkSheetBloc'
import {scorePair} from '#/features/mark-sheets/ScoreDisplay'
import {SubjectCard} from '#/features/mark-sheets/SubjectCard'
import {YearSheetTable} from '#/features/mark-sheets/YearSheetTable'
import {examIcon} from '#/icons/examIcon'
import {NoTermsPage} from '#/school/academic/NoTermsPage'
import {PeriodPicker, wholeYear} from '#/school/academic/PeriodPicker'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** One student's marks: a term in detail, or the year in one table. */
export function MarkSheetScreen({extra}: ScreenProps<Pages['/supervisor/students/mark-sheet']>) {
  const {t} = useTexts()
  const {studentUserId, studentName} = extra
  const {currentTermId, currentAcademicYearId: yearId, academicContextLoaded} = useSession()
  const sheets = useHolder(MarkSheetBloc)
  const [chosen, setChosen] = useState(extra.termId)
  const period = chosen ?? currentTermId
  const isYear = period === wholeYear
  useFeedback(sheets)
  useLoad(() => {
    if (isYear) return yearId && sheets.loadYearSheet(studentUserId, yearId)
    return period && sheets.loadTermSheet(studentUserId, period)
  }, [studentUserId, isYear, period, yearId])
  const hasNoPeriod = academicContextLoaded && (isYear ? !yearId : !period)
  return (
    <Screen
      title={studentName ? `${t('Mark Sheet')} — ${studentName}` : t('Mark Sheet')}
      tabTitle={t('Mark Sheet')}
      subtitle={t('Detailed marks by subject')}
    >
      <PageHead>
        <PeriodPicker hasWholeYear value={period} onChange={setChosen} />
      </PageHead>
      {hasNoPeriod ? (
        <NoTermsPage icon={examIcon} />
      ) : (
        <HolderView holder={sheets} parts={[isYear ? 'yearSheet' : 'termSheet']}>
          {() => (isYear ? <YearSheet /> : <TermSheet />)}
        </HolderView>
      )}
    </Screen>
  )
}

function TermSheet() {
  const texts = useTexts()
  const {t} = texts
  const {termSheet} = useHolderState(useHolder(MarkSheetBloc))
  if (!termSheet || termSheet.subjects.length === 0) {
    return <EmptyListView icon={examIcon} message={t('No marks recorded yet')} />
  }
  const {term, subjects, total_score, total_max, overall_percentage} = termSheet
  return (
    <>
      <Summary title={termKindLabel(term.semester, texts)} detail={t('Total')}>
        <Text variant="title" tone="accent">
          {scorePair(total_score, total_max)}
        </Text>
        {overall_percentage === null ? null : (
          <Text weight="medium" tone="muted">
            {percentText(overall_percentage)}
          </Text>
        )}
      </Summary>
      {subjects.map(result => (
        <SubjectCard key={result.subject.id} result={result} />
      ))}
    </>
  )
}

function YearSheet() {
  const {t} = useTexts()
  const {yearSheet} = useHolderState(useHolder(MarkSheetBloc))
  if (!yearSheet || yearSheet.subjects.length === 0) {
    return <EmptyListView icon={examIcon} message={t('yearSheet.empty')} />
  }
  return (
    <>
      <Summary title={yearSheet.academic_year.name} detail={t('yearSheet.yearly')}>
        <Text variant="title" tone="accent">
          {percentText(yearSheet.overall_percentage)}
        </Text>
      </Summary>
      <YearSheetTable sheet={yearSheet} />
    </>
  )
}

function Summary({title, detail, children}: {title: string; detail: string; children: ReactNode}) {
  return (
    <SurfaceCard padding={20} style={wrapped.medium}>
      <View style={{flexGrow: 1, gap: space.tiny}}>
        <Text weight="bold">{title}</Text>
        <Text variant="label" tone="muted">
          {detail}
        </Text>
      </View>
      <View style={{alignItems: 'flex-end', gap: space.hair}}>{children}</View>
    </SurfaceCard>
  )
}
