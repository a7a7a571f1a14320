import type {ReactNode} from 'react'
import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {breakingAtSign} from '#/platform/address-break'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface PersonRowProps {
  name: string
  /** Tells people of one name apart. */
  detail?: string | null | undefined
  /** A further fact about the person; where letters are large it stands below the name. */
  chip?: ReactNode
  onPress: () => void
  /** An icon at the row's end: what a tap does. */
  children?: ReactNode
}

const address = {numberOfLines: 1, reading: 'ltr'} as const

/** One of many people to choose from. */
export function PersonRow({name, detail, chip, onPress, children}: PersonRowProps) {
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <InitialsAvatar name={name} letters={2} radius={22} />
        <RowText end={chip}>
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          {detail ? (
            <Text variant="caption" tone="muted" {...(detail.includes('@') ? address : {numberOfLines: 3})}>
              {breakingAtSign(detail)}
            </Text>
          ) : null}
        </RowText>
        {children}
      </View>
    </SurfaceCard>
  )
}
