import {View} from 'react-native'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {RowText} from '#/components/RowText'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {breakingAtSign} from '#/platform/address-break'
import {UserAvatar} from '#/school/files/UserAvatar'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {accountLook, roleColor} from '#/school/users/userLook'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface UserListTileProps {
  user: SchoolUserRecord
  onPress: () => void
}

/** One of the school's people in a list. */
export function UserListTile({user, onPress}: UserListTileProps) {
  const texts = useTexts()
  const colors = useColors()
  const isLarge = useIsTextLarge()
  const name = staffDisplayName(user)
  const contact = user.auth?.email || user.auth?.phone
  const status = accountLook(user, texts, colors)
  const chips = (
    <>
      <StatusChip isDense label={userRoleLabel(user.role, texts)} color={roleColor(user.role, colors)} />
      <StatusChip isDense label={status.label} color={status.color} />
    </>
  )
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <UserAvatar fileId={user.avatar_file_id} name={name} radius={24} />
        <RowText
          end={isLarge ? chips : <View style={{alignItems: 'flex-end', gap: space.tiny}}>{chips}</View>}
        >
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          {contact ? (
            <Text variant="caption" tone="muted" numberOfLines={1} reading="ltr">
              {breakingAtSign(contact)}
            </Text>
          ) : null}
        </RowText>
      </View>
    </SurfaceCard>
  )
}
