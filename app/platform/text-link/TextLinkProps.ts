import type {StyleProp, TextStyle} from 'react-native'

export interface TextLinkProps {
  address: string
  /** Opens the address, where the device does not do that by itself. */
  onPress: () => void
  style: StyleProp<TextStyle>
  children: string
}
