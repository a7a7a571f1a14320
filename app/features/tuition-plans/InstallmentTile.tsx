import {View} from 'react-native'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {RowText} from '#/components/RowText'
import {StatusChip} from '#/components/StatusChip'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {clockIcon} from '#/icons/clockIcon'
import {warningIcon} from '#/icons/warningIcon'
import type {InstallmentInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const looks = {
  UPCOMING: {label: 'installment.upcoming', color: 'mutedText', icon: calendarBlankIcon},
  OVERDUE: {label: 'installment.overdue', color: 'error', icon: warningIcon},
  PARTIAL: {label: 'installment.partial', color: 'amber', icon: clockIcon},
  PAID: {label: 'installment.paid', color: 'success', icon: checkCircleIcon},
} as const

const isKnown = (status: string): status is keyof typeof looks => status in looks

interface InstallmentTileProps {
  installment: InstallmentInfo
  isPaidByDiscount: boolean
}

/** One installment with its day, amount and status. */
export function InstallmentTile({installment, isPaidByDiscount}: InstallmentTileProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const isLarge = useIsTextLarge()
  const {due_date, amount, note, status, paid_amount} = installment
  const look = looks[isKnown(status) ? status : 'UPCOMING']
  const isOverdue = status === 'OVERDUE'
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        padding: space.medium,
        borderRadius: corners.medium,
        // In the dark theme, the muted colour of rows on a card would outshine the cards beside them.
        backgroundColor: colors.brightness === 'dark' ? colors.surface : colors.mutedSurface,
      }}
    >
      <Icon
        icon={calendarBlankIcon}
        size={18}
        color={colors.asText(isOverdue ? colors.error : colors.mutedText)}
      />
      <RowText
        end={
          <View style={{alignItems: isLarge ? 'flex-start' : 'flex-end', gap: space.tiny}}>
            <Text weight="bold">{formatAmount(amount, texts)}</Text>
            {isPaidByDiscount ? (
              <StatusChip isDense label={t('tuition.coveredByDiscount')} color={colors.brand} />
            ) : (
              <StatusChip isDense label={t(look.label)} color={colors[look.color]} icon={look.icon} />
            )}
          </View>
        }
      >
        <Text weight="medium">{isolatedText(due_date.slice(0, 10))}</Text>
        {note ? (
          <Text variant="caption" tone="muted" numberOfLines={2}>
            {note}
          </Text>
        ) : null}
        {status === 'PARTIAL' ? (
          <Text variant="caption" weight="medium" color={colors.asText(colors.amber)}>
            {t('Paid: {amount}', {amount: formatAmount(paid_amount, texts)})}
          </Text>
        ) : null}
      </RowText>
    </View>
  )
}
