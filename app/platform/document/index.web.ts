import {useLayoutEffect} from 'react'
import type {DocumentLook} from '#/platform/document/DocumentLook'

const rules = `
/* Only for the keyboard: a finger or a mouse needs no such help. */
:focus-visible {outline: 2px solid var(--focus); outline-offset: 2px}
/* Or it would cover what stands under a page's title. At its sides it has room. */
h1:focus-visible {outline-offset: -2px; padding-inline: 6px; margin-inline: -6px; max-width: calc(100% + 12px)}
@media (prefers-reduced-motion: reduce) {* {transition: none !important}}
/* Or the browser scrolls the whole page to a field that is still on its way in. */
#root {overflow: clip}
`

/** Tells the browser the page's language, direction and ground, which it uses for scroll bars and fields. */
export function useDocument({language, direction, background, focus, isDark}: DocumentLook): void {
  useLayoutEffect(() => {
    const root = document.documentElement
    root.lang = language
    root.dir = direction
    root.style.colorScheme = isDark ? 'dark' : 'light'
    root.style.setProperty('--focus', focus)
    document.body.style.backgroundColor = background
  }, [language, direction, background, focus, isDark])
  useLayoutEffect(() => {
    const rule = document.createElement('style')
    rule.textContent = rules
    document.head.append(rule)
    return () => rule.remove()
  }, [])
}

export function setDocumentTitle(title: string): void {
  document.title = title
}
