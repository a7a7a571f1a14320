import {View} from 'react-native'
import {fieldLook} from '#/components/fieldLook'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {LabelValueText} from '#/components/LabelValueText'
import {Pressable} from '#/components/Pressable'
import {RowName} from '#/components/rowName'
import {useTextScale} from '#/components/screenSize'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {Text} from '#/components/Text'
import {clockIcon} from '#/icons/clockIcon'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface TimeFieldRowProps {
  label: string
  /** In minutes since midnight. */
  value: number | null | undefined
  onChange: (value: number | null) => void
  /** Where the choice begins while the time is open. */
  usual?: number
  isDisabled?: boolean
}

/** A time of day that may be left open. */
export function TimeFieldRow({
  label,
  value,
  onChange,
  usual = 8 * 60,
  isDisabled = false,
}: TimeFieldRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const leastWidth = 125 * useTextScale()
  const isOpen = value == null
  const text = isOpen ? t('school.attendanceHours.none') : formatMinutesOfDay(value)
  const pick = async () => {
    const picked = await showAppTimePicker(page, value ?? usual)
    if (picked !== undefined) onChange(picked)
  }
  return (
    <View style={{flexGrow: 1, flexShrink: 1, flexBasis: leastWidth, gap: space.tight}}>
      <LabelValueText text={label} />
      <View style={[fieldLook(colors, {isDisabled}), {flexDirection: 'row', alignItems: 'center'}]}>
        <Pressable
          label={`${label}: ${text}`}
          disabled={isDisabled}
          onPress={pick}
          style={{flex: 1, alignSelf: 'stretch', justifyContent: 'center', paddingStart: space.large}}
        >
          <Text tone={isOpen ? 'muted' : 'text'} numberOfLines={1}>
            {text}
          </Text>
        </Pressable>
        {isOpen || isDisabled ? (
          <View style={{paddingHorizontal: 13}}>
            <Icon icon={clockIcon} size={18} color={colors.asText(colors.mutedText)} />
          </View>
        ) : (
          <RowName name={label}>
            <IconButton
              icon={xIcon}
              size={18}
              label={t('school.attendanceHours.none')}
              onPress={() => onChange(null)}
            />
          </RowName>
        )}
      </View>
    </View>
  )
}
