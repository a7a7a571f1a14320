import {View} from 'react-native'
import {Button} from '#/components/Button'
import {ProgressRing} from '#/components/ProgressRing'
import {Text} from '#/components/Text'
import {undoSeconds} from '#/features/bus-trip/UndoCountdown'
import {arrowCounterClockwiseIcon} from '#/icons/arrowCounterClockwiseIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface UndoCountdownBarProps {
  message: string
  secondsLeft: number
  /** The bar follows a tap at its end: "Undo" stands at the start, out of reach of a double tap. */
  isTappedAtEnd: boolean
  onUndo: () => void
}

/** Says which recording is about to be made, and offers to take it back. */
export function UndoCountdownBar({message, secondsLeft, isTappedAtEnd, onUndo}: UndoCountdownBarProps) {
  const {t} = useTexts()
  const colors = useColors()
  const color = colors.asText(colors.amber)
  return (
    <View style={[beside.small, isTappedAtEnd && {flexDirection: 'row-reverse'}]}>
      <ProgressRing share={secondsLeft / undoSeconds} size={32} color={color}>
        <Text variant="label" weight="bold" color={color}>
          {secondsLeft}
        </Text>
      </ProgressRing>
      <Text grow>{message}</Text>
      <Button
        icon={arrowCounterClockwiseIcon}
        label={t('Undo')}
        look="tinted"
        height={actionHeight}
        onPress={onUndo}
      />
    </View>
  )
}

/** High enough to be pressed beside a steering wheel. */
export const actionHeight = 52
