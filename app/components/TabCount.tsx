import {View} from 'react-native'
import {useIsInEmbeddedPane} from '#/components/embeddedPane'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

/** How many a list has, above its rows. Only in a tab: elsewhere the page's bar says so. */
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
