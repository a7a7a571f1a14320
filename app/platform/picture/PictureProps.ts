import type {StyleProp, ViewStyle} from 'react-native'

export interface PictureProps {
  /** The address of a file here or elsewhere. */
  source: string
  /** Names the picture whatever its address, so that it is not fetched again from a new one. */
  cacheKey?: string
  /** 'cover' fills the place and cuts off what is too much; 'contain' shows all of it. */
  fit?: 'cover' | 'contain'
  /** So many times as large as its place it is going to be seen, and has to be sharp. */
  enlarged?: number | undefined
  /** What a screen reader says; a picture without it is passed over. */
  label?: string
  onLoad?: () => void
  /** It cannot be fetched, or is no picture. */
  onError?: () => void
  style?: StyleProp<ViewStyle>
}
