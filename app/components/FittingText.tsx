import {useTextScale} from '#/components/screenSize'
import {Text, type TextProps} from '#/components/Text'

interface FittingTextProps extends Omit<TextProps, 'children'> {
  text: string
  /** The texts in the same row or grid, this one among them: all are as large as each other. */
  among?: readonly string[]
  /** The width of its place. */
  room: number
  /** The text's size where there is room enough. */
  size: number
}

/** Few letters are broader than this, and digits are narrower. In shares of the text's size. */
const broadLetter = 0.64
/** These letters are half as broad again. */
const broadest = /[mw]/gi

const breadthOf = (word: string): number =>
  (word.length + (word.match(broadest)?.length ?? 0) / 2) * broadLetter

/** Nobody reads smaller letters: a longer word is broken. */
const smallest = 10

/** A text in a narrow place, small enough for its longest word, which would be cut or broken otherwise. */
export const FittingText = ({text, among = [text], room, size, ...rest}: FittingTextProps) => (
  <Text isRoomFixed {...rest} size={Math.max(smallest / useTextScale(), useFittingSize(among, room, size))}>
    {text}
  </Text>
)

/** One size for several texts that stand side by side. */
export function useFittingSize(texts: readonly string[], room: number, size: number): number {
  const textScale = useTextScale()
  const broadestWord = Math.max(...texts.flatMap(text => text.split(' ').map(breadthOf)))
  return Math.min(size, room / (broadestWord * textScale))
}
