import {useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AttendanceReportsBloc} from '#/features/reports/AttendanceReportsBloc'
import {CountsTable} from '#/features/reports/CountsTable'
import {openStudentHistory} from '#/features/reports/openStudentHistory'
import {ReportPanel} from '#/features/reports/ReportPanel'
import {ReportPeriodToggle} from '#/features/reports/ReportPeriodToggle'
import {StudentAttendanceRateRow} from '#/features/reports/StudentAttendanceRateRow'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import type {GradeChoice, SectionChoice} from '#/school/academic/records'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import type {useEffectivePeriod} from '#/school/academic/useEffectivePeriod'
import {fullNameOf} from '#/session/fullNameOf'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

export type ReportPeriod = ReturnType<typeof useEffectivePeriod>

interface SectionReportProps {
  period: ReportPeriod
  /** The grade of the overview, if any. */
  grade: GradeChoice | undefined
}

/** The attendance of a section's students in a period. */
export function SectionReport({period, grade}: SectionReportProps) {
  const {t} = useTexts()
  const page = usePage()
  const reports = useHolder(AttendanceReportsBloc)
  const {section: report} = useHolderState(reports)
  const [section, setSection] = useState<SectionChoice>()
  const loads = useLoads(reports, 'section')
  const isTeacher = isCurrentUserTeacher(useSession())
  // With a period and no section, the report is about the overview's students. Teachers have no overview.
  const isOfMany = !section && !isTeacher && period.isChosen
  const gradeId = isOfMany ? grade?.id : undefined
  useLoad(() => {
    if ((!section && !isOfMany) || !period.period) return
    const place = section ? {section_id: section.id} : gradeId ? {grade_id: gradeId} : {}
    return reports.loadAttendanceReport(place, period.period.range)
  }, [section, isOfMany, gradeId, period.period])
  const pick = async () => {
    const picked = await showSectionPickerSheet(page)
    // A copy: where the same section is chosen again, its report is loaded again.
    if (picked) setSection({...picked})
  }
  return (
    <>
      <View style={{flexDirection: 'row'}}>
        <FilterPill
          icon={usersThreeIcon}
          label={section ? gradeSectionLabel(section) : t('report.pickSection')}
          isSelected={section !== undefined}
          opensList
          onPress={() => void pick()}
        />
      </View>
      <ReportPeriodToggle value={period.kind} onChange={period.choose} />
      {isOfMany ? (
        <Text role="heading" variant="subtitle">
          {grade?.name ?? t('report.allGrades')}
        </Text>
      ) : null}
      {section || isOfMany ? (
        <ReportPanel
          loads={loads}
          report={report}
          isEmpty={({rows}) => rows.length === 0}
          emptyText={t('report.empty.section')}
          emptyIcon={listChecksIcon}
        >
          {({totals, school_days, total_students, rows}) => (
            <>
              <SurfaceCard style={stacked.small}>
                <StudentAttendanceRateRow counts={totals} />
                <Text variant="label" tone="muted">
                  {[
                    t('report.schoolDays', {count: school_days}),
                    t('report.studentsCount', {count: total_students}),
                  ].join(' · ')}
                </Text>
                {rows.length < total_students ? (
                  <Text variant="caption" tone="muted">
                    {t('report.showingOf', {shown: rows.length, total: total_students})}
                  </Text>
                ) : null}
              </SurfaceCard>
              <CountsTable
                title={t('Students')}
                rows={rows.map(row => ({
                  id: row.student_user_id,
                  title: row.student ? fullNameOf(row.student) : '',
                  counts: row,
                }))}
                onRowPress={index => openStudentHistory(rows[index]!)}
              />
            </>
          )}
        </ReportPanel>
      ) : (
        <EmptyListView
          icon={usersThreeIcon}
          message={t('report.pickSectionFirst')}
          actionLabel={t('report.pickSection')}
          onAction={() => void pick()}
        />
      )}
    </>
  )
}
