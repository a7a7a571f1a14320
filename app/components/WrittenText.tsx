import {withIsolatedPhones} from '#/components/format/isolatedText'
import {ownDirection, Text, type TextProps} from '#/components/Text'

interface WrittenTextProps extends Omit<TextProps, 'children' | 'reading'> {
  text: string
}

/** What somebody wrote at length, as their own language is read. */
export const WrittenText = ({text, ...look}: WrittenTextProps) => (
  <Text {...look} reading={ownDirection(text)}>
    {withIsolatedPhones(text)}
  </Text>
)
