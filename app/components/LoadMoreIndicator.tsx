import {View} from 'react-native'
import {Spinner} from '#/components/Spinner'
import {space} from '#/shell/theme/measures'

/** The end of a list whose next page is on its way; takes no room at other times. */
export function LoadMoreIndicator({isLoading}: {isLoading: boolean}) {
  return isLoading ? (
    <View style={{alignItems: 'center', paddingVertical: space.large}}>
      <Spinner size={24} />
    </View>
  ) : null
}
