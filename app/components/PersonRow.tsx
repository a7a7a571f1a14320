import type {ReactNode} from 'react'
import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'

interface PersonRowProps {
  name: string
  /** What tells people of one name apart. */
  detail?: string | null | undefined
  onPress: () => void
  /** At the row's end: what a tap does. */
  children?: ReactNode
}

/** One of many people to choose from. */
export function PersonRow({name, detail, onPress, children}: PersonRowProps) {
  return (
    <SurfaceCard padding={12} onPress={onPress}>
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <InitialsAvatar name={name} radius={22} />
        <View style={{flex: 1}}>
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          {detail ? (
            <Text variant="caption" tone="muted" numberOfLines={3}>
              {detail}
            </Text>
          ) : null}
        </View>
        {children}
      </View>
    </SurfaceCard>
  )
}
