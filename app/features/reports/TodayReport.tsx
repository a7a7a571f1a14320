import {memo, useState} from 'react'
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {useToday, useTurnOfDay} from '#/components/format/useNow'
import {Icon} from '#/components/Icon'
import {PillRow} from '#/components/PillRow'
import {StatTile} from '#/components/StatTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {showAppDatePicker} from '#/components/showAppDatePicker'
import {Text} from '#/components/Text'
import {useDrawnCount} from '#/components/useDrawnCount'
import {AttendanceReportsBloc} from '#/features/reports/AttendanceReportsBloc'
import {openStudentHistory} from '#/features/reports/openStudentHistory'
import type {AttendanceDaily, AttendanceDailyRows} from '#/features/reports/operations.generated'
import {ReportPanel} from '#/features/reports/ReportPanel'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {islandIcon} from '#/icons/islandIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import {groupSectionsByGrade} from '#/school/academic/groupSectionsByGrade'
import {useSectionLabels} from '#/school/academic/useSectionLabels'
import {statusColor} from '#/school/attendance/statusLooks'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {equalValues} from '#/state/equalValues'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The absent and late students of one day, and the sections without marks. */
export function TodayReport() {
  const {t} = useTexts()
  const page = usePage()
  const today = useToday()
  const reports = useHolder(AttendanceReportsBloc)
  const {daily} = useHolderState(reports)
  const [picked, setPicked] = useState<string>()
  const day = picked ?? daily?.date ?? today
  const turn = useTurnOfDay(picked ? undefined : daily?.date)
  useLoad(() => reports.loadDailyAttendance(picked), [picked, turn])
  const pick = async () => {
    const next = await showAppDatePicker(page, {value: day, from: '2020-01-01', to: today})
    if (next) setPicked(next)
  }
  return (
    <>
      <View style={{flexDirection: 'row'}}>
        <FilterPill icon={calendarBlankIcon} label={day} isSelected opensList onPress={() => void pick()} />
      </View>
      <ReportPanel
        loads={useLoads(reports, 'daily')}
        report={daily}
        isEmpty={({rows, is_holiday, totals, unmarked_sections}) =>
          rows.length + totals.total + unmarked_sections.length === 0 && !is_holiday
        }
        emptyText={t('report.empty.today')}
        emptyIcon={calendarCheckIcon}
      >
        {report => <Day report={report} />}
      </ReportPanel>
    </>
  )
}

function Day({report}: {report: AttendanceDaily}) {
  const {t} = useTexts()
  const colors = useColors()
  const {totals, rows} = report
  // On a day off no section has to be marked.
  const unmarked = report.is_holiday ? [] : report.unmarked_sections
  const notRecorded = report.is_holiday ? 0 : report.not_recorded_count
  const drawn = useDrawnCount(rows.length, 12)
  const labels = useSectionLabels()
  return (
    <>
      {report.is_holiday ? (
        <SurfaceCard style={beside.medium}>
          <Icon icon={islandIcon} color={colors.asText(colors.amber)} />
          <Text weight="medium" grow>
            {[t('report.holidayToday'), report.holiday_name].filter(Boolean).join(' · ')}
          </Text>
        </SurfaceCard>
      ) : null}
      <View style={columns.small}>
        <StatTile
          value={String(totals.present)}
          label={t('Present')}
          icon={checkCircleIcon}
          color={colors.success}
        />
        <StatTile value={String(totals.late)} label={t('Late')} icon={clockIcon} color={colors.amber} />
        <StatTile
          value={String(totals.excused_absence + totals.unexcused_absence)}
          label={t('Absent')}
          icon={xCircleIcon}
          color={colors.error}
        />
      </View>
      {unmarked.length > 0 ? (
        <SurfaceCard style={stacked.medium}>
          <Text role="heading" weight="bold">
            {t('report.unmarkedSections')}
            {' · '}
            {t('report.markedSectionsOf', {
              marked: report.marked_sections_count,
              total: report.total_sections_count,
            })}
          </Text>
          <UnmarkedSections sections={unmarked} />
        </SurfaceCard>
      ) : null}
      {notRecorded > 0 ? (
        <Text variant="label" tone="muted">
          {t('report.notRecordedCount', {count: notRecorded})}
        </Text>
      ) : null}
      <View style={stacked.small}>
        {rows.slice(0, drawn).map(row => (
          <DailyAttendanceRow
            key={row.student_user_id}
            row={row}
            className={labels.get(row.section?.id ?? '') ?? row.section?.name}
          />
        ))}
      </View>
    </>
  )
}

/** More names than these would push the absent students off the page. */
const fewSections = 12

/** The sections' names; where there are many, the grades, each of which opens into its own. */
function UnmarkedSections({sections}: {sections: AttendanceDaily['unmarked_sections']}) {
  const colors = useColors()
  const [openId, setOpenId] = useState<string>()
  const areFolded = sections.length > fewSections
  const shown = areFolded ? sections.filter(({grade}) => grade.id === openId) : sections
  return (
    <>
      {areFolded ? (
        <PillRow inset={16}>
          {groupSectionsByGrade(sections, []).map(({id, name, sections: {length}}) => (
            <FilterPill
              key={id}
              label={`${name} · ${length}`}
              isSelected={id === openId}
              onPress={() => setOpenId(id === openId ? undefined : id)}
            />
          ))}
        </PillRow>
      ) : null}
      {shown.length > 0 ? (
        <View style={wrapped.small}>
          {shown.map(({id, name, grade}) => (
            <StatusChip key={id} isDense color={colors.mutedText} label={`${grade.name} — ${name}`} />
          ))}
        </View>
      ) : null}
    </>
  )
}

const labels = {LATE: 'Late', EXCUSED_ABSENCE: 'Excused', UNEXCUSED_ABSENCE: 'Absent'} as const

interface DailyAttendanceRowProps {
  row: AttendanceDailyRows
  className: string | undefined
}

/** The day is loaded again with each notification, and hardly any row has changed then. */
const DailyAttendanceRow = memo(function DailyAttendanceRow({row, className}: DailyAttendanceRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const label = labels[row.status as keyof typeof labels]
  return (
    <SurfaceCard padding={space.medium} onPress={() => openStudentHistory(row)}>
      <View style={beside.medium}>
        <View style={{flex: 1}}>
          <Text weight="medium">{row.student ? fullNameOf(row.student) : ''}</Text>
          {className ? (
            <Text variant="caption" tone="muted">
              {className}
            </Text>
          ) : null}
          {row.excuse?.reason ? (
            <Text variant="label" weight="regular" numberOfLines={2}>
              {row.excuse.reason}
            </Text>
          ) : null}
        </View>
        <StatusChip
          isDense
          label={t(label ?? 'report.notRecorded')}
          color={label ? statusColor(row.status ?? undefined, colors) : colors.indigo}
        />
      </View>
    </SurfaceCard>
  )
}, equalValues)
