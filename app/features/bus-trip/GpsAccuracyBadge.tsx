import {isolatedText} from '#/components/format/isolatedText'
import {StatusChip} from '#/components/StatusChip'
import {isAccurate} from '#/features/bus-trip/isAccurate'
import {crosshairIcon} from '#/icons/crosshairIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** How far a position may be from the truth, in metres. */
export function GpsAccuracyBadge({accuracy}: {accuracy: number | null | undefined}) {
  const {t} = useTexts()
  const isKnown = typeof accuracy === 'number' && Number.isFinite(accuracy)
  const metres = isKnown ? `: ${isolatedText(`±${Math.round(accuracy)}`)} ${t('m')}` : ''
  return (
    <StatusChip
      icon={crosshairIcon}
      label={`${t('Accuracy')}${metres}`}
      color={isAccurate(accuracy) ? '#388E3C' : '#EF6C00'}
      isLarge
    />
  )
}
