import {findLinksInText} from '#/components/rich-text/decodeRichMarkupWithLinks'
import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import type {RichMarkup} from '#/components/rich-text/RichMarkup'

/**
 * Adds a link's site behind it, when its text is the address of another site: phones show nothing of it before it is
 * opened. With `ofAll` also behind each link whose text does not tell.
 */
export function withLinkHosts({text, runs}: RichMarkup, ofAll = false): RichMarkup {
  let shown = ''
  /** A link may change its style in the middle. */
  let linkText = ''
  const shownRuns = runs.map(({start, end, attrs}, index) => {
    const {link} = attrs
    const part = text.slice(start, end)
    linkText = link === runs[index - 1]?.attrs.link ? linkText + part : part
    const isEnd = link !== runs[index + 1]?.attrs.link
    const goal = link && isEnd ? untoldGoal(link, linkText, ofAll) : undefined
    const from = shown.length
    shown += goal ? `${part} \u2066(${goal})\u2069` : part
    return {start: from, end: shown.length, attrs}
  })
  return {text: shown, runs: shownRuns}
}

/** Browsers take a backslash for a slash. */
const hostOf = (address = '') =>
  /^https?:\/\/(?:[^/\\?#]*@)?(?:www\.)?([^/\\?#:]*)/i.exec(address)?.[1]?.toLowerCase()

function untoldGoal(link: string, text: string, ofAll: boolean): string | undefined {
  const host = hostOf(link)
  const goal = host ?? link.slice(link.indexOf(':') + 1)
  const told = [normalizeRichLink(text), ...findLinksInText(text).map(found => found.link)].map(hostOf)
  const isOther = host !== undefined && told.some(other => other !== undefined && other !== host)
  return isOther || (ofAll && !text.toLowerCase().includes(goal.toLowerCase())) ? goal : undefined
}
