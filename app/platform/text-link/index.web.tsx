import {Text} from 'react-native'
import type {TextLinkProps} from '#/platform/text-link/TextLinkProps'

/** A browser's own link: it can be reached by keyboard, copied, and opened in a new window. */
export function TextLink({address, style, children}: TextLinkProps) {
  const target = /^http/i.test(address) ? '_blank' : '_self'
  const link = {href: address, hrefAttrs: {target, rel: 'noopener noreferrer'}}
  // The tap does not also press the card under the text.
  return (
    <Text {...link} onPress={() => {}} style={style}>
      {children}
    </Text>
  )
}
