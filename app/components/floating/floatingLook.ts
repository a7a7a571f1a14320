import type {ViewStyle} from 'react-native'
import type {AppPalette} from '#/shell/theme/AppPalette'

/** Of what lies over a page that is not dimmed. It has an edge: phones before Android 9 draw no shadows. */
export const floatingLook = ({surface, strongOutline}: AppPalette): ViewStyle => ({
  borderRadius: 16,
  backgroundColor: surface,
  borderWidth: 1,
  borderColor: strongOutline,
  boxShadow: '0 4px 24px #00000033',
})
