import {View} from 'react-native'
import {Spinner} from '#/components/Spinner'

/** The end of a list whose next page is on its way; takes no room at other times. */
export function LoadMoreIndicator({isLoading}: {isLoading: boolean}) {
  return isLoading ? (
    <View style={{alignItems: 'center', paddingVertical: 16}}>
      <Spinner size={24} />
    </View>
  ) : null
}
