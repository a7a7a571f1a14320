import {useTextScale} from '#/components/screenSize'
import {Text, type TextProps} from '#/components/Text'

interface FittingTextProps extends Omit<TextProps, 'children'> {
  text: string
  /** How wide its place is. */
  room: number
  /** How large it is where there is room enough. */
  size: number
}

/** Letters as broad as these are rare, and digits are narrower. In shares of the text's size. */
const broadLetter = 0.62

/** Text in a narrow place: small enough for its longest word, which would be cut or broken otherwise. */
export function FittingText({text, room, size, ...rest}: FittingTextProps) {
  const textScale = useTextScale()
  const longest = Math.max(...text.split(' ').map(word => word.length))
  return (
    <Text isRoomFixed {...rest} size={Math.min(size, room / (longest * broadLetter * textScale))}>
      {text}
    </Text>
  )
}
