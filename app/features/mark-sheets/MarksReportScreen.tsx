import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderView} from '#/components/HolderView'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {useProgramReturn} from '#/components/useProgramReturn'
import {MarkReportBloc} from '#/features/mark-sheets/MarkReportBloc'
import {MarksReportTable} from '#/features/mark-sheets/MarksReportTable'
import {SubjectStatsList} from '#/features/mark-sheets/SubjectStatsList'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {NoTermsPage} from '#/school/academic/NoTermsPage'
import {PeriodPicker, wholeYear} from '#/school/academic/PeriodPicker'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad, usePage} from '#/state/useHolder'

/** Wider than other pages: a section may have a dozen subjects. */
const reportWidth = 1200

/** A section's results: its students with their ranks, and its subjects. A tap opens the marks themselves. */
export function MarksReportScreen() {
  const {t} = useTexts()
  const page = usePage()
  const {currentTermId, currentAcademicYearId, academicContextLoaded} = useSession()
  const reports = useHolder(MarkReportBloc)
  const [section, setSection] = useState<{readonly id: string; readonly name: string}>()
  const [chosen, setChosen] = useState<string>()
  const [tab, setTab] = useState<'students' | 'subjects'>('students')
  const periodId = chosen ?? currentTermId
  const isYear = periodId === wholeYear
  useFeedback(reports)
  const yearId = isYear ? currentAcademicYearId : undefined
  const termId = isYear ? undefined : periodId
  const hasPeriod = yearId !== undefined || termId !== undefined
  useLoad(() => {
    if (!section || !hasPeriod) return
    void reports.loadMarkReport({section_id: section.id, academic_year_id: yearId, term_id: termId})
  }, [section, hasPeriod, yearId, termId])
  useProgramReturn(() => void reports.reload('report'))

  const pick = async () => {
    const choice = await showSectionPickerSheet(page)
    if (choice) setSection({id: choice.id, name: gradeSectionLabel(choice)})
  }
  return (
    <Screen title={t('report.marks.title')} subtitle={t('report.marks.subtitle')}>
      <PageHead style={{gap: space.medium, maxWidth: reportWidth}}>
        <View style={{flexDirection: 'row'}}>
          <FilterPill
            icon={usersThreeIcon}
            opensList
            label={section?.name ?? t('report.pickSection')}
            isSelected={section !== undefined}
            onPress={() => void pick()}
          />
        </View>
        <SegmentedChoice
          label={t('report.marks.title')}
          options={[
            {value: 'students', label: t('Students')},
            {value: 'subjects', label: t('report.tab.subjects')},
          ]}
          value={tab}
          onChange={setTab}
        />
        <PeriodPicker hasWholeYear value={periodId} onChange={setChosen} />
      </PageHead>
      {!section ? (
        <ScrollView contentContainerStyle={{flexGrow: 1}}>
          <EmptyListView
            icon={usersThreeIcon}
            message={t('report.pickSectionFirst')}
            actionLabel={t('report.pickSection')}
            onAction={() => void pick()}
          />
        </ScrollView>
      ) : academicContextLoaded && !hasPeriod ? (
        <NoTermsPage icon={usersThreeIcon} />
      ) : (
        <HolderView holder={reports} parts={['report']} maxWidth={reportWidth} rowHeight={52}>
          {() =>
            tab === 'students' ? (
              <MarksReportTable periodId={periodId} />
            ) : (
              <SubjectStatsList section={section} termId={termId} />
            )
          }
        </HolderView>
      )}
    </Screen>
  )
}
