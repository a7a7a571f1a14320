import {Text as NativeText} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {withIsolatedPhones} from '#/components/format/isolatedText'
import {decodeRichMarkupWithLinks} from '#/components/rich-text/decodeRichMarkupWithLinks'
import {hasOnlyPlainRuns} from '#/components/rich-text/RichMarkup'
import {richSpanStyle} from '#/components/rich-text/richSpanStyle'
import {withLinkHosts} from '#/components/rich-text/withLinkHosts'
import {ownDirection, seenLength, Text, type TextProps} from '#/components/Text'
import {openLink} from '#/platform/links/openLink'
import {TextLink} from '#/platform/text-link'
import {reportError} from '#/shell/crashReporting'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface MarkupTextViewProps extends Omit<TextProps, 'children'> {
  /** The text as the server has it: plain or with markup. */
  body: string
  /** Without it links only look like links: in a list a tap opens the entry. */
  hasLinks?: boolean
  /** Says behind each link where it leads. */
  tellsGoals?: boolean
}

/** A text that somebody wrote, with its styles and links, in the direction of its own language. */
export function MarkupTextView({body, hasLinks = true, tellsGoals, ...look}: MarkupTextViewProps) {
  const {language} = useTexts()
  const {brightness} = useColors()
  const markup = withLinkHosts(decodeRichMarkupWithLinks(body), tellsGoals)
  const {text} = markup
  const length = seenLength(look.numberOfLines)
  const runs = markup.runs.filter(({start}) => start < length)
  return (
    <Text {...look} reading={ownDirection(text)}>
      {hasOnlyPlainRuns(markup)
        ? withIsolatedPhones(text)
        : runs.map(({start, end, attrs}) => {
            const span = {
              style: richSpanStyle(attrs, brightness, language),
              children: withIsolatedPhones(text.slice(start, Math.min(end, length))),
            }
            const {link} = attrs
            if (!link || !hasLinks) return <NativeText key={start} {...span} />
            return <TextLink key={start} address={link} onPress={() => open(link)} {...span} />
          })}
    </Text>
  )
}

async function open(link: string): Promise<void> {
  try {
    await openLink(link)
  } catch (error) {
    reportError(error, 'RichBodyText.openLink')
    showAppSnackbar(translate('Something went wrong'), 'error')
  }
}
