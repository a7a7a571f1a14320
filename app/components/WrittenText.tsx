import {withIsolatedPhones} from '#/components/format/isolatedText'
import {ownDirection, Text, type TextProps} from '#/components/Text'

interface WrittenTextProps extends Omit<TextProps, 'children' | 'reading'> {
  text: string
}

/** Up to 5000 letters, and to the end of a word. Over 200,000 at once a browser stands still for half a minute. */
const piece = /.{1,5000}(?:\s|$)|.{1,5000}/gsu

/** A text that somebody wrote at length, in the direction of its own language. */
export function WrittenText({text, ...look}: WrittenTextProps) {
  const reading = ownDirection(text)
  return [...text.matchAll(piece)].map(({0: part, index}) => (
    <Text key={index} {...look} reading={reading}>
      {withIsolatedPhones(part)}
    </Text>
  ))
}
