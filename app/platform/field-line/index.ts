import type {TextStyle} from 'react-native'

/** Phones show a letter with all its marks, however high its line is. */
export const fieldLine = (_fontSize: number, _drop: number): TextStyle | undefined => undefined
