import type {TextStyle} from 'react-native'

/**
 * Browsers cut a field's text off where its line ends, and with it the marks above Arabic letters. So the line is as
 * high as the room that a phone leaves free around it.
 */
export const fieldLine = (fontSize: number, drop: number): TextStyle => ({
  lineHeight: 1.9 * fontSize,
  paddingTop: 6 + drop,
  paddingBottom: 6 - drop,
})
