import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import type {AcademicYearInfo, TermInfo} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The first and the last day of a year or a term. */
export function PeriodDates({period}: {period: AcademicYearInfo | TermInfo}) {
  const {t} = useTexts()
  const colors = useColors()
  const color = colors.asText(period.is_current ? colors.brand : colors.mutedText)
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.large, rowGap: space.small}}>
      <TermDateRow icon={calendarCheckIcon} color={color} label={t('Start Date')} date={period.start_date} />
      <TermDateRow icon={calendarXIcon} color={color} label={t('End Date')} date={period.end_date} />
    </View>
  )
}

interface TermDateRowProps {
  icon: IconShape
  color: string
  label: string
  date: string
}

function TermDateRow({icon, color, label, date}: TermDateRowProps) {
  return (
    <View
      style={{
        flex: 1,
        // A date is not broken.
        minWidth: 28 + 80 * useTextScale(),
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.small,
      }}
    >
      <Icon icon={icon} size={20} color={color} />
      <View style={{flexShrink: 1}}>
        <Text variant="caption" tone="muted">
          {label}
        </Text>
        <Text variant="label">{date}</Text>
      </View>
    </View>
  )
}
