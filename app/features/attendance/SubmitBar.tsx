import {useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {FittingText} from '#/components/FittingText'
import {PageFoot} from '#/components/PageFoot'
import {contentWidth, useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {checkIcon} from '#/icons/checkIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {namedView} from '#/platform/spoken'
import {markStatuses, statusColor, statusLook} from '#/school/attendance/statusLooks'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

const gap = 4

interface SubmitBarProps {
  /** The statuses of all marked students. */
  statuses: readonly string[]
  isSaving: boolean
  /** The server has all marks. */
  isSent: boolean
  isDisabled: boolean
  onSubmit: () => void
}

/** The numbers of the class by status, and the button that sends them. */
export function SubmitBar({statuses, isSaving, isSent, isDisabled, onSubmit}: SubmitBarProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {width} = useWindowDimensions()
  const isLarge = useIsTextLarge()
  const labels = markStatuses.map(status => t(statusLook(status)!.label))
  return (
    <PageFoot>
      <View style={{flexDirection: 'row', gap}}>
        {markStatuses.map((status, place) => {
          const count = statuses.filter(one => one === status).length
          const color = colors.asText(statusColor(status, colors))
          // The students need the room more, and the same letters stand on their buttons.
          return isLarge ? (
            <View
              key={status}
              {...namedView}
              role="img"
              aria-label={`${labels[place]}: ${count}`}
              style={{flex: 1, alignItems: 'center'}}
            >
              <Text weight="bold" color={color}>{`${t(statusLook(status)!.letter)} ${count}`}</Text>
            </View>
          ) : (
            <View key={status} style={{flex: 1, alignItems: 'center'}}>
              <Text weight="bold" color={color}>
                {count}
              </Text>
              <FittingText
                text={labels[place]!}
                among={labels}
                room={(Math.min(width, contentWidth) - 24) / markStatuses.length - gap}
                size={13}
                weight="regular"
                tone="muted"
                align="center"
                numberOfLines={2}
              />
            </View>
          )
        })}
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
