import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {FrozenColumnTable} from '#/components/FrozenColumnTable'
import {percentText} from '#/components/format/percentText'
import {termKindLabel} from '#/components/format/termLabels'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import type {YearSheetInfo, YearSheetSubjectInfo} from '#/features/mark-sheets/records'
import {sameNameCopies} from '#/features/mark-sheets/sameNameCopies'
import {lightbulbIcon} from '#/icons/lightbulbIcon'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface YearSheetTableProps {
  sheet: YearSheetInfo
  /** Leaves out the last row, where the page shows the overall average elsewhere. */
  hasOverall?: boolean
}

/** A year in one table: subjects down, terms across, and the averages. */
export function YearSheetTable({sheet, hasOverall = true}: YearSheetTableProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {terms, subjects, term_overall} = sheet
  const labelOf = (id: string) => termKindLabel(terms.find(term => term.id === id)?.semester, texts)
  const missingIn = ({is_complete, missing_term_ids: missing}: YearSheetSubjectInfo) =>
    is_complete || missing.length === 0
      ? undefined
      : t('yearSheet.missing', {terms: missing.map(labelOf).join(t('subjectTerms.joiner'))})

  const rows = subjects.map(row => ({
    id: row.subject.id,
    title: row.subject.name,
    secondLine: missingIn(row),
    secondLineColor: colors.asText(colors.warning),
    cells: [
      ...terms.map(({id}) => <TermCell key={id} row={row} termId={id} />),
      <YearCell key="year" row={row} />,
    ],
  }))
  const overall = {
    id: 'overall',
    title: t('yearSheet.overall'),
    isEmphasised: true,
    cells: [
      ...terms.map(({id}) => {
        const percentage = term_overall.find(({term}) => term.id === id)?.overall_percentage
        return <Percent key={id} text={percentText(percentage)} />
      }),
      <Percent key="year" text={percentText(sheet.overall_percentage)} color={colors.asText(colors.brand)} />,
    ],
  }
  return (
    <View style={stacked.small}>
      <FrozenColumnTable
        cornerLabel={t('yearSheet.subject')}
        columns={[...terms.map(({semester}) => termKindLabel(semester, texts)), t('yearSheet.yearly')]}
        rows={hasOverall ? [...rows, overall] : rows}
      />
      <Text variant="caption" tone="muted">
        {t('yearSheet.footnote')}
      </Text>
      <SameNameHint subjects={subjects} />
    </View>
  )
}

function TermCell({row, termId}: {row: YearSheetSubjectInfo; termId: string}) {
  const {t} = useTexts()
  const colors = useColors()
  const result = row.terms.find(({term}) => term.id === termId)
  if (!result?.is_taught) return <Text tone="muted">—</Text>
  if (result.percentage === null && !result.result_level) {
    const isMissing = row.missing_term_ids.includes(termId)
    return (
      <Text
        variant="caption"
        weight="medium"
        align="center"
        numberOfLines={3}
        isRoomFixed
        color={colors.asText(isMissing ? colors.warning : colors.mutedText)}
      >
        {t('yearSheet.notRecorded')}
      </Text>
    )
  }
  return <Value result={result} />
}

function YearCell({row}: {row: YearSheetSubjectInfo}) {
  const {t} = useTexts()
  const colors = useColors()
  if (row.percentage === null && !row.result_level) return <Text tone="muted">—</Text>
  return (
    <View style={beside.tiny}>
      {row.is_complete ? null : <Dot size={7} color={colors.warning} label={t('yearSheet.incomplete')} />}
      <Value result={row} isYear />
    </View>
  )
}

interface ValueProps {
  result: Pick<YearSheetSubjectInfo, 'percentage' | 'passed' | 'result_level'>
  isYear?: boolean
}

function Value({result: {percentage, passed, result_level: level}, isYear = false}: ValueProps) {
  const colors = useColors()
  if (level && percentage === null) {
    return (
      <Text
        variant="caption"
        weight="bold"
        align="center"
        numberOfLines={3}
        isRoomFixed
        color={colors.asText(parseLevelColor(level.color, colors.brand))}
      >
        {level.label}
      </Text>
    )
  }
  const color = passed === null ? colors.text : colors.asText(passed ? colors.success : colors.error)
  return <Percent text={percentText(percentage)} color={color} isBold={isYear} />
}

function Percent({text, color, isBold = true}: {text: string; color?: string; isBold?: boolean}) {
  return (
    <Text
      variant="label"
      weight={isBold ? 'bold' : 'medium'}
      numberOfLines={1}
      isRoomFixed
      {...(text === '—' ? {tone: 'muted'} : color ? {color} : {})}
    >
      {text}
    </Text>
  )
}

function SameNameHint({subjects}: {subjects: readonly YearSheetSubjectInfo[]}) {
  const {t} = useTexts()
  const colors = useColors()
  const names = sameNameCopies(subjects)
  if (names.length === 0) return null
  return (
    <View
      style={{
        flexDirection: 'row',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.track, 0.5),
      }}
    >
      <Icon icon={lightbulbIcon} size={18} color={colors.asText(colors.brand)} />
      <View style={{flex: 1, gap: space.tiny}}>
        {names.map(name => (
          <Text key={name} variant="caption">
            {t('reportCard.sameNameCopies', {name})}
          </Text>
        ))}
      </View>
    </View>
  )
}
