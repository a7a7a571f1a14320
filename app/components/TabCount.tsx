import {View} from 'react-native'
import {useIsInEmbeddedPane} from '#/components/embeddedPane'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

/** The number of a list's rows, above them. Only in a tab: elsewhere the page's bar says it. */
export function TabCount({children}: {children: string | undefined}) {
  if (!useIsInEmbeddedPane() || !children) return null
  return (
    <View style={{paddingBottom: space.small}}>
      <Text variant="label" tone="muted">
        {children}
      </Text>
    </View>
  )
}
