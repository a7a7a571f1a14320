import {View} from 'react-native'
import {Button} from '#/components/Button'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {checksIcon} from '#/icons/checksIcon'
import {usersIcon} from '#/icons/usersIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ClassHeaderProps {
  count: number
  marked: number
  /** Marks all others as present; absent when there are none. */
  onMarkRest: (() => void) | undefined
}

/** The number of students in the class, and of those who are marked. */
export function ClassHeader({count, marked, onMarkRest}: ClassHeaderProps) {
  const {t} = useTexts()
  const colors = useColors()
  const isLarge = useIsTextLarge()
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        alignItems: 'center',
        gap: space.medium,
        minHeight: isLarge ? 0 : 64,
        paddingHorizontal: space.medium,
        paddingVertical: space.small,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Icon icon={usersIcon} color={colors.asText(colors.brand)} />
      {/* In large letters, a second line would cost the room of half a student. */}
      <View style={isLarge ? [beside.small, {flexGrow: 1}] : {flexGrow: 1}}>
        <Text weight="bold">{marked > 0 ? isolatedText(`${marked} / ${count}`) : count}</Text>
        <Text variant="caption" tone="muted">
          {t('Students')}
        </Text>
      </View>
      {onMarkRest ? (
        <Button
          look="tinted"
          height={44}
          icon={checksIcon}
          label={t('attendance.markRest')}
          onPress={onMarkRest}
        />
      ) : null}
    </View>
  )
}
