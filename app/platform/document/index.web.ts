import {useLayoutEffect} from 'react'
import type {DocumentLook} from '#/platform/document/DocumentLook'

const rules = [
  // Only for the keyboard: a finger or a mouse needs no such help.
  ':focus-visible {outline: 2px solid var(--focus); outline-offset: 2px}',
  // An element that scrolls often fills the window, whose edge would hide a line around it.
  ':is(div, section):not([role]):focus-visible {outline-offset: -2px}',
  // A menu or sheet that scrolls would cut off a line around a row. A second line shows on filled buttons too.
  `:is([role=menu], [role=dialog]) :is(button, a, [role=menuitem], [role=radio], [role=checkbox]):focus-visible {
    outline-offset: -2px;
    box-shadow: inset 0 0 0 4px var(--ground);
  }`,
  // A new page's title has the focus for people who hear it, and cannot be pressed.
  "h1[tabindex='-1'] {outline: none}",
  '@media (prefers-reduced-motion: reduce) {* {transition: none !important}}',
  // All that can be pressed answers to the mouse, but for the empty button that fills the window behind a menu.
  `@media (hover: hover) {
    :is(button, a, [role=menuitem], [role=radio], [role=switch], [role=checkbox], [role=tab]):not([aria-hidden='true'], [disabled], [aria-disabled='true'], [tabindex='-1']:empty):hover {
      background-image: linear-gradient(var(--hover), var(--hover));
    }
  }`,
  // At a large zoom a page's head and foot would leave no room for the page, and so would a phone's open keyboard. At
  // the end of a list a finger goes on scrolling the page.
  `@media (max-height: 400px) and (hover: hover) {
    :has(> :is([data-head], [data-foot])) {
      overflow-y: auto !important;
      overscroll-behavior-y: contain;
      scroll-padding-bottom: 50%;
    }
    :has(+ [data-foot]), [data-head] ~ :last-child:not([data-foot]) {
      flex: none !important;
      height: 100% !important;
      overscroll-behavior-y: auto !important;
    }
  }`,
  // Where people have set a few colours for all pages, no ground tells which choice is made, and where a button ends.
  // White icons would be lost without their ground, and so would a switch and its knob.
  `@media (forced-colors: active) {
    :is(button, [role=button], [role=radio], [role=tab]):not([aria-hidden]), [role=menu], [role=dialog] > div {
      border: 1px solid;
    }
    :is(button, [role=button]) path {fill: currentColor}
    :is([aria-checked=true], [aria-pressed=true], [aria-selected=true]) {
      &, & * {forced-color-adjust: none; color: HighlightText !important; fill: HighlightText; border-color: HighlightText !important}
      & {background-color: Highlight !important}
      & * {background-color: transparent !important}
    }
    [role=switch] > :last-child {border: 1px solid}
    [role=switch] > :last-child > * {border: 11px solid}
  }`,
  // Otherwise the browser scrolls the whole page to a field that is still on its way in.
  '#root {overflow: clip}',
].join('\n')

/** Tells the browser the page's language, direction and ground, which it uses for scroll bars and fields. */
export function useDocument({language, direction, background, focus, isDark}: DocumentLook): void {
  useLayoutEffect(() => {
    const root = document.documentElement
    root.lang = language
    root.dir = direction
    root.style.colorScheme = isDark ? 'dark' : 'light'
    root.style.setProperty('--focus', focus)
    root.style.setProperty('--ground', background)
    root.style.setProperty('--hover', isDark ? '#FFFFFF14' : '#0000000A')
    document.body.style.backgroundColor = background
  }, [language, direction, background, focus, isDark])
  useLayoutEffect(() => {
    const rule = document.createElement('style')
    rule.textContent = rules
    document.head.append(rule)
    addEventListener('copy', copyPlainly)
    addEventListener('dragover', refuseDrop)
    addEventListener('drop', refuseDrop)
    return () => {
      rule.remove()
      removeEventListener('copy', copyPlainly)
      removeEventListener('dragover', refuseDrop)
      removeEventListener('drop', refuseDrop)
    }
  }, [])
}

/** Copies the text without the invisible marks that keep its order on the page. */
function copyPlainly(event: ClipboardEvent): void {
  const text = String(getSelection())
  const plain = text.replace(/[\u2060\u2066-\u2069]/g, '')
  if (plain === text) return
  event.clipboardData?.setData('text/plain', plain)
  event.preventDefault()
}

/** A file that is dropped beside its place would open in place of the program. */
function refuseDrop(event: DragEvent): void {
  if (!event.dataTransfer?.types.includes('Files')) return
  event.dataTransfer.dropEffect = 'none'
  event.preventDefault()
}

export function setDocumentTitle(title: string): void {
  document.title = title
}
