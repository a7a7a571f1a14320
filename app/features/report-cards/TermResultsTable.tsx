import {FrozenColumnTable} from '#/components/FrozenColumnTable'
import {percentText} from '#/components/format/percentText'
import {Text} from '#/components/Text'
import type {MarkSheetInfo, MarkSheetSubjectInfo} from '#/features/mark-sheets/records'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** The results of a term, a row for each subject. */
export function TermResultsTable({sheet}: {sheet: MarkSheetInfo}) {
  const {t} = useTexts()
  return (
    <FrozenColumnTable
      cornerLabel={t('yearSheet.subject')}
      columns={[t('reportCard.column.score'), t('reportCard.column.percent'), t('reportCard.column.result')]}
      rows={sheet.subjects.map(result => ({
        id: result.subject.id,
        title: result.subject.name,
        cells: [
          <Score key="score" result={result} />,
          percentText(result.percentage),
          <Outcome key="result" passed={result.passed} />,
        ],
      }))}
    />
  )
}

function Score({result: {result_level: level, final_score}}: {result: MarkSheetSubjectInfo}) {
  const colors = useColors()
  if (level) {
    return (
      <Text
        variant="caption"
        weight="bold"
        align="center"
        numberOfLines={2}
        color={colors.asText(parseLevelColor(level.color, colors.text))}
      >
        {level.label}
      </Text>
    )
  }
  return <Text weight="bold">{final_score === null ? '—' : Math.round(final_score * 100) / 100}</Text>
}

function Outcome({passed}: {passed: boolean | null}) {
  const {t} = useTexts()
  const colors = useColors()
  if (passed === null) return <Text tone="muted">—</Text>
  return (
    <Text variant="label" weight="bold" color={colors.asText(passed ? colors.success : colors.error)}>
      {t(passed ? 'Passed' : 'Failed')}
    </Text>
  )
}
