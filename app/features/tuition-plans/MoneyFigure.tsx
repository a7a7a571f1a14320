import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'

interface MoneyFigureProps {
  label: string
  amount: number
  color?: string
}

/** A sum under its name; several stand in a row and share its width. */
export function MoneyFigure({label, amount, color}: MoneyFigureProps) {
  return (
    <View style={{flex: 1, minWidth: 120}}>
      <Text variant="caption" tone="muted">
        {label}
      </Text>
      <Text weight="bold" color={color}>
        {formatAmount(amount, useTexts())}
      </Text>
    </View>
  )
}
