import {View} from 'react-native'
import type {Role} from '#/api/types.generated'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {useIsTextLarge, useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {transition} from '#/components/transition'
import {useCardLook} from '#/components/useCardLook'
import {userTypeIcons} from '#/features/user-form/userTypes'
import {useUserForm} from '#/features/user-form/useUserForm'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The choice of the kind of person to add. */
export function UserTypeChooser({types}: {types: readonly Role[]}) {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  // Four of them would cut "General supervisor" on a phone.
  const isNarrow = useScreenSize() === 'phone' && types.length === 4
  const inRow = Math.min(types.length < 5 ? types.length : 3, useIsTextLarge() || isNarrow ? 2 : 4)
  return (
    <View
      role="radiogroup"
      aria-label={t('Select user type')}
      style={{flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -space.tiny, rowGap: space.small}}
    >
      {types.map(type => (
        <View key={type} style={{width: `${100 / inRow}%`, paddingHorizontal: space.tiny}}>
          <RoleChoiceTile
            type={type}
            isSelected={type === form.userType}
            onPress={() => change({userType: type})}
          />
        </View>
      ))}
    </View>
  )
}

interface RoleChoiceTileProps {
  type: Role
  isSelected: boolean
  onPress: () => void
}

function RoleChoiceTile({type, isSelected, onPress}: RoleChoiceTileProps) {
  const texts = useTexts()
  const colors = useColors()
  const color = colors.asText(isSelected ? colors.brand : colors.mutedText)
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={[
        useCardLook(),
        {
          minHeight: 88,
          flexGrow: 1,
          alignItems: 'center',
          justifyContent: 'center',
          gap: space.tight,
          padding: space.small,
          borderRadius: corners.large,
        },
        isSelected && {
          borderWidth: 2,
          borderColor: colors.brand,
          backgroundColor: withOpacity(colors.brand, 0.08),
        },
        transition('background-color', 250),
      ]}
    >
      <Icon icon={userTypeIcons[type] ?? identificationBadgeIcon} size={28} color={color} />
      <Text size={13} weight={isSelected ? 'bold' : 'medium'} color={color} align="center" numberOfLines={2}>
        {userRoleLabel(type, texts)}
      </Text>
    </Pressable>
  )
}
