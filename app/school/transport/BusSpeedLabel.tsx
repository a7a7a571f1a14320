/*
 * Turns a speed and a limit into a chip that changes its text and colour once the bus is over the
 * limit.
 */
import {StatusChip} from '#/components/StatusChip'
import {gaugeIcon} from '#/icons/gaugeIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface BusSpeedLabelProps {
  speedKmh: number | null | undefined
  limitKmh: number | null | undefined
}

/** How fast a bus is; nothing while that is not known. */
export function BusSpeedLabel({speedKmh, limitKmh}: BusSpeedLabelProps) {
  const {t} = useTexts()
  const colors = useColors()
  // The type is tested rather than the value, so a standing bus with speed 0 keeps its chip.
  if (typeof speedKmh !== 'number') return null
  // Compared before rounding: at 60.4 with a limit of 60 the chip warns, though it reads 60.
  // Without a limit it never warns.
  const isOver = typeof limitKmh === 'number' && speedKmh > limitKmh
  return (
    <StatusChip
      icon={gaugeIcon}
      label={t(isOver ? 'transport.speed.overLimit' : 'transport.speed.kmh', {value: Math.round(speedKmh)})}
      color={isOver ? colors.error : colors.mutedText}
    />
  )
}
