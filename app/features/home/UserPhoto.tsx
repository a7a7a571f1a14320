import {View} from 'react-native'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {UserAvatar} from '#/school/files/UserAvatar'
import {fullNameOf} from '#/session/fullNameOf'
import {nameInitials} from '#/session/nameInitials'
import type {SessionUser} from '#/session/SessionState'
import {useColors} from '#/shell/theme/useColors'

/** The signed-in person's photo, on a ground of the brand's colour. */
export function UserPhoto({user, size}: {user: SessionUser; size: number}) {
  const colors = useColors()
  // The circle does not grow with letters.
  const textScale = useTextScale()
  const name = fullNameOf(user)
  return (
    <UserAvatar
      fileId={user.avatar_file_id}
      name={name}
      radius={size / 2}
      fallback={
        <View
          aria-hidden
          style={{
            width: size,
            height: size,
            borderRadius: size / 2,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.onFill,
          }}
        >
          <Text size={(size * 0.34) / textScale} weight="bold" color={colors.asFill(colors.brand)}>
            {nameInitials(name)}
          </Text>
        </View>
      }
    />
  )
}
