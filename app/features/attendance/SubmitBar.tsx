import {View} from 'react-native'
import {Button} from '#/components/Button'
import {contentWidth} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {markStatuses, statusColor, statusLook} from '#/features/attendance/statusLooks'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {useKeyboardHeight} from '#/platform/keyboard'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface SubmitBarProps {
  /** Of everybody who is marked. */
  statuses: readonly string[]
  isSaving: boolean
  isDisabled: boolean
  onSubmit: () => void
}

/** How the class stands, and the way to send it. */
export function SubmitBar({statuses, isSaving, isDisabled, onSubmit}: SubmitBarProps) {
  const {t} = useTexts()
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  return (
    <View
      style={{
        paddingHorizontal: 16,
        paddingTop: 8,
        paddingBottom: 8 + (keyboard || insets.bottom),
        borderTopWidth: 1,
        borderColor: colors.outline,
        backgroundColor: colors.surface,
      }}
    >
      <View style={{alignSelf: 'center', width: '100%', maxWidth: contentWidth, gap: 8}}>
        <View style={{flexDirection: 'row', gap: 4}}>
          {markStatuses.map(status => (
            <View key={status} style={{flex: 1, alignItems: 'center'}}>
              <Text weight="bold" color={colors.asText(statusColor(status, colors))}>
                {statuses.filter(one => one === status).length}
              </Text>
              <Text variant="caption" tone="muted" align="center" numberOfLines={2}>
                {t(statusLook(status)!.label)}
              </Text>
            </View>
          ))}
        </View>
        <Button
          isWide
          height={52}
          icon={userCheckIcon}
          label={t('Submit Attendance')}
          isBusy={isSaving}
          isDisabled={isDisabled}
          onPress={onSubmit}
        />
      </View>
    </View>
  )
}
