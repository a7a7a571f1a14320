import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Text} from '#/components/Text'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface PersonPortraitProps {
  picture: ReactNode
  name: string
  detail?: string | null | undefined
  /** What the person is to the school, as chips. */
  children: ReactNode
}

/** The head of a person's page. */
export const PersonPortrait = ({picture, name, detail, children}: PersonPortraitProps) => (
  <View style={{alignItems: 'center', gap: space.small}}>
    {picture}
    <Text role="heading" variant="headline" align="center">
      {name}
    </Text>
    {detail ? <Text tone="muted">{detail}</Text> : null}
    <View style={[columns.small, {flexWrap: 'wrap', justifyContent: 'center'}]}>{children}</View>
  </View>
)
