import {Text} from 'react-native'
import type {TextLinkProps} from '#/platform/text-link/TextLinkProps'

/** A link within a text. */
export const TextLink = ({address: _, ...link}: TextLinkProps) => <Text role="link" {...link} />
