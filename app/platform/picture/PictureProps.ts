import type {StyleProp, ViewStyle} from 'react-native'

export interface PictureProps {
  /** The address of a file here or elsewhere. */
  source: string
  /** Names the picture whatever its address, so that it is not fetched again from a new one. */
  cacheKey?: string
  /** 'cover' fills the place and cuts off the rest; 'contain' shows the whole picture. */
  fit?: 'cover' | 'contain'
  /** How many times as large as its place the picture will be shown, and has to be sharp. */
  enlarged?: number | undefined
  /** The picture's name for a screen reader, which passes over pictures without one. */
  label?: string
  onLoad?: () => void
  /** Called when the picture cannot be fetched, or is none. */
  onError?: () => void
  style?: StyleProp<ViewStyle>
}
