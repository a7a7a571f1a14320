import type {ReactNode} from 'react'
import {View} from 'react-native'
import {userRoleLabel} from '#/components/format/userRoleLabel'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {Recipient} from '#/features/messaging/records'
import {UserAvatar} from '#/school/files/UserAvatar'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

const navy = '#1A237E'
const roleColors: {readonly [role: string]: string | undefined} = {
  GENERAL_SUPERVISOR: navy,
  SUPERVISOR: navy,
  ADMIN: navy,
  TEACHER: '#00796B',
  PARENT: '#E65100',
}
const otherRoles = '#F5A623'

interface RecipientRowProps {
  person: Recipient
  onPress: () => void
  /** An icon at the row's end, which shows what a tap does. */
  children: ReactNode
}

/** A person to write to, with their role in the school. */
export function RecipientRow({person, onPress, children}: RecipientRowProps) {
  const texts = useTexts()
  const name = fullNameOf(person) || person.id
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <UserAvatar fileId={person.avatar_file_id} name={name} radius={22} />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          <StatusChip
            isDense
            label={userRoleLabel(person.role, texts)}
            color={roleColors[person.role] ?? otherRoles}
          />
        </View>
        {children}
      </View>
    </SurfaceCard>
  )
}
