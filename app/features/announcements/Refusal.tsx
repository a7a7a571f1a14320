import {View} from 'react-native'
import {Text} from '#/components/Text'
import {WrittenText} from '#/components/WrittenText'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Why an announcement was rejected; nothing for others. */
export function Refusal({post: {approval_status, rejection_reason: reason}}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  if (approval_status !== 'REJECTED' || !reason) return null
  return (
    <View
      style={{
        padding: space.small,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.error, 0.08),
      }}
    >
      <Text variant="caption" weight="medium" tone="error">
        {t('notif.approval.reason')}
      </Text>
      <WrittenText variant="label" weight="regular" text={reason} />
    </View>
  )
}
