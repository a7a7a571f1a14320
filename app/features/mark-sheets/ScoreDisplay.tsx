import {formatScore} from '#/components/format/formatScore'
import {isolatedText} from '#/components/format/isolatedText'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface ScoreDisplayProps {
  score: number | null
  max: number
  level: {readonly label: string; readonly color: string | null} | null
  /** The average of several sessions. */
  isAverage?: boolean
}

/** One mark: a level, or a score and its maximum. */
export function ScoreDisplay({score, max, level, isAverage = false}: ScoreDisplayProps) {
  const {t} = useTexts()
  const colors = useColors()
  if (level) return <StatusChip label={level.label} color={parseLevelColor(level.color, colors.brand)} />
  if (score === null) return <Text tone="muted">—</Text>
  const pair = scorePair(score, max)
  return <Text weight="bold">{isAverage ? `${t('markSheet.series.average')} ${pair}` : pair}</Text>
}

/** 17 / 20, never on two lines. */
export const scorePair = (score: number, max: number): string =>
  isolatedText(`${formatScore(score)}\u00a0/\u00a0${formatScore(max)}`)
