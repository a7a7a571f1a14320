import type {ReactNode} from 'react'
import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName, isolatedText} from '#/components/format/isolatedText'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {ExpenseInfo} from '#/features/expenses/records'
import {moneyIcon} from '#/icons/moneyIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ExpenseRowProps {
  expense: ExpenseInfo
  onPress?: (() => void) | undefined
  /** The menu with its actions. */
  trailing?: ReactNode
}

/** An expense with its day and the person who recorded it. */
export function ExpenseRow({expense, onPress, trailing}: ExpenseRowProps) {
  const texts = useTexts()
  const colors = useColors()
  const {description, expense_type, expense_date, created_by, amount} = expense
  const name = created_by && fullNameOf(created_by)
  return (
    <SurfaceCard padding={space.medium} trailing={trailing} {...(onPress && {onPress})}>
      <View style={beside.medium}>
        <IconTile icon={moneyIcon} color={colors.warmAccent} />
        <View style={{flex: 1}}>
          <View style={columns.small}>
            <RowText
              end={
                <Text weight="bold" color={colors.asText(colors.warmAccent)}>
                  {formatAmount(amount, texts)}
                </Text>
              }
            >
              <Text weight="medium" numberOfLines={2}>
                {description}
              </Text>
            </RowText>
          </View>
          <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.small}}>
            {expense_type ? (
              <Text variant="caption" tone="muted" weight="medium">
                {expense_type.name}
              </Text>
            ) : null}
            <Text variant="caption" tone="muted">
              {isolatedText(expense_date.slice(0, 10))}
            </Text>
            {name ? (
              <Text variant="caption" tone="muted" numberOfLines={2}>
                {texts.t('expense.createdBy', {name: isolatedName(name)})}
              </Text>
            ) : null}
          </View>
        </View>
      </View>
    </SurfaceCard>
  )
}
