import {withIsolatedPhones} from '#/components/format/isolatedText'
import {ownDirection, Text, type TextProps} from '#/components/Text'

interface WrittenTextProps extends Omit<TextProps, 'children' | 'reading'> {
  text: string
}

/** Up to 5000 letters, and to the end of a word. A browser stands still for half a minute over forty times as many. */
const piece = /.{1,5000}(?:\s|$)|.{1,5000}/gsu

/** What somebody wrote at length, as their own language is read. */
export function WrittenText({text, ...look}: WrittenTextProps) {
  const reading = ownDirection(text)
  return [...text.matchAll(piece)].map(({0: part, index}) => (
    <Text key={index} {...look} reading={reading}>
      {withIsolatedPhones(part)}
    </Text>
  ))
}
