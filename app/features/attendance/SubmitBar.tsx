import {useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {FittingText} from '#/components/FittingText'
import {PageFoot} from '#/components/PageFoot'
import {contentWidth} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {checkIcon} from '#/icons/checkIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {markStatuses, statusColor, statusLook} from '#/school/attendance/statusLooks'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

const gap = 4

interface SubmitBarProps {
  /** Of everybody who is marked. */
  statuses: readonly string[]
  isSaving: boolean
  /** The server has all that is marked. */
  isSent: boolean
  isDisabled: boolean
  onSubmit: () => void
}

/** How the class stands, and the way to send it. */
export function SubmitBar({statuses, isSaving, isSent, isDisabled, onSubmit}: SubmitBarProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {width} = useWindowDimensions()
  return (
    <PageFoot>
      <View style={{flexDirection: 'row', gap}}>
        {markStatuses.map(status => (
          <View key={status} style={{flex: 1, alignItems: 'center'}}>
            <Text weight="bold" color={colors.asText(statusColor(status, colors))}>
              {statuses.filter(one => one === status).length}
            </Text>
            <FittingText
              text={t(statusLook(status)!.label)}
              room={(Math.min(width, contentWidth) - 24) / markStatuses.length - gap}
              size={13}
              weight="regular"
              tone="muted"
              align="center"
              numberOfLines={2}
            />
          </View>
        ))}
      </View>
      <Button
        isWide
        height={52}
        look={isSent ? 'tinted' : 'filled'}
        icon={isSent ? checkIcon : userCheckIcon}
        label={t(isSent ? 'attendance.noChanges' : 'Submit Attendance')}
        isBusy={isSaving}
        isDisabled={isDisabled}
        onPress={onSubmit}
      />
    </PageFoot>
  )
}
