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
/** But these are half as broad again. */
const broadest = /[mw]/gi

const breadthOf = (word: string): number =>
  (word.length + (word.match(broadest)?.length ?? 0) / 2) * broadLetter

/** Text in a narrow place: small enough for its longest word, which would be cut or broken otherwise. */
export function FittingText({text, room, size, ...rest}: FittingTextProps) {
  const textScale = useTextScale()
  const broadestWord = Math.max(...text.split(' ').map(breadthOf))
  return (
    <Text isRoomFixed {...rest} size={Math.min(size, room / (broadestWord * textScale))}>
      {text}
    </Text>
  )
}
