import {View} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {formatAmount} from '#/components/format/formatAmount'
import {Text} from '#/components/Text'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {wrapped} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface NetAmountProps {
  amount: number | undefined
  /** Why these amounts cannot be saved. */
  problem: TextKey | undefined
}

/** The amount after the discount, while both are typed. */
export function NetAmount({amount, problem}: NetAmountProps) {
  const texts = useTexts()
  const colors = useColors()
  const color = problem ? colors.error : colors.brand
  return (
    <View
      style={{
        gap: space.tiny,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(color, tinted),
      }}
    >
      <View style={wrapped.small}>
        <Text variant="label" grow="wrapping">
          {texts.t('Net Amount')}
        </Text>
        <Text weight="bold" color={colors.asText(color)}>
          {formatAmount(problem ? undefined : amount, texts)}
        </Text>
      </View>
      <FieldProblem text={problem && texts.t(problem)} />
    </View>
  )
}
