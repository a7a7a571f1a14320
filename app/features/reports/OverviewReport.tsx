import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {formatDateMedium} from '#/components/format/dates'
import {isolatedName} from '#/components/format/isolatedText'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {AttendanceReportsBloc} from '#/features/reports/AttendanceReportsBloc'
import {CountsTable} from '#/features/reports/CountsTable'
import {openStudentHistory} from '#/features/reports/openStudentHistory'
import type {AttendanceOverview} from '#/features/reports/operations.generated'
import {ReportPanel} from '#/features/reports/ReportPanel'
import {ReportPeriodToggle} from '#/features/reports/ReportPeriodToggle'
import type {ReportPeriod} from '#/features/reports/SectionReport'
import {StudentAttendanceRateRow} from '#/features/reports/StudentAttendanceRateRow'
import {chartLineUpIcon} from '#/icons/chartLineUpIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import type {GradeChoice} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {classNameOf} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface OverviewReportProps {
  period: ReportPeriod
  /** Undefined for the whole school. */
  grade: GradeChoice | undefined
  onGradePicked: (grade?: GradeChoice) => void
}

/** The school, or one grade, in a period: the sections, days and students with most absences. */
export function OverviewReport({period, grade, onGradePicked}: OverviewReportProps) {
  const {t} = useTexts()
  const page = usePage()
  const reports = useHolder(AttendanceReportsBloc)
  const {overview} = useHolderState(reports)
  useLoad(
    () => period.period && reports.loadAttendanceOverview(grade?.id, period.period.range),
    [grade?.id, period.period],
  )
  const pick = async () => {
    const picked = await showGradePickerSheet(page)
    if (picked) onGradePicked(picked)
  }
  return (
    <>
      <View style={{flexDirection: 'row'}}>
        <FilterPill
          icon={graduationCapIcon}
          label={grade?.name ?? t('report.allGrades')}
          isSelected={grade !== undefined}
          opensList
          onPress={() => void pick()}
          onClear={grade && (() => onGradePicked())}
        />
      </View>
      <ReportPeriodToggle value={period.kind} onChange={period.choose} />
      <ReportPanel
        loads={useLoads(reports, 'overview')}
        report={overview}
        isEmpty={({by_section}) => by_section.length === 0}
        emptyText={t('report.empty.overview')}
        emptyIcon={chartLineUpIcon}
      >
        {report => <Overview report={report} />}
      </ReportPanel>
    </>
  )
}

function Overview({report}: {report: AttendanceOverview}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const classNames = new Map(report.by_section.map(row => [row.section_id, classNameOf(row)]))
  return (
    <>
      <SurfaceCard style={stacked.small}>
        <StudentAttendanceRateRow counts={report.totals} />
        <Text variant="label" tone="muted">
          {t('report.schoolDays', {count: report.school_days})}
        </Text>
      </SurfaceCard>
      <ReportSectionTitle text={t('report.worstSections')} />
      <View style={stacked.small}>
        {report.by_section.map(row => (
          <SurfaceCard key={row.section_id} padding={space.medium}>
            <StudentAttendanceRateRow
              counts={row}
              label={[
                isolatedName(classNameOf(row)),
                t('report.studentsCount', {count: row.student_count}),
              ].join(' · ')}
            />
          </SurfaceCard>
        ))}
      </View>
      {report.top_absentees.length > 0 ? (
        <>
          <ReportSectionTitle text={t('report.topAbsentees')} />
          <View style={stacked.small}>
            {report.top_absentees.map(row => (
              <SurfaceCard
                key={row.student_user_id}
                padding={space.medium}
                onPress={() => openStudentHistory(row)}
              >
                <View style={beside.medium}>
                  <View style={{flex: 1}}>
                    <Text weight="medium">{row.student ? fullNameOf(row.student) : ''}</Text>
                    {row.section ? (
                      <Text variant="caption" tone="muted">
                        {classNames.get(row.section.id) || row.section.name}
                      </Text>
                    ) : null}
                  </View>
                  <StatusChip
                    isDense
                    color={colors.error}
                    label={`${t('Absent')} ${row.unexcused_absence}`}
                  />
                </View>
              </SurfaceCard>
            ))}
          </View>
        </>
      ) : null}
      {report.by_day.length > 0 ? (
        <>
          <ReportSectionTitle text={t('report.byDay')} />
          <CountsTable
            title={t('Date')}
            rows={report.by_day.map(day => ({
              id: day.date,
              title: formatDateMedium(day.date, language),
              counts: day,
            }))}
          />
        </>
      ) : null}
    </>
  )
}

const ReportSectionTitle = ({text}: {text: string}) => (
  <Text role="heading" variant="subtitle" weight="bold">
    {text}
  </Text>
)
