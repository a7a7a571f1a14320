import type {ViewStyle} from 'react-native'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {corners} from '#/shell/theme/measures'

/** For boxes over a page that is not dimmed. They have an edge: phones before Android 9 draw no shadows. */
export const floatingLook = ({surface, strongOutline}: AppPalette): ViewStyle => ({
  borderRadius: corners.large,
  backgroundColor: surface,
  borderWidth: 1,
  borderColor: strongOutline,
  boxShadow: '0 4px 24px #00000033',
})
