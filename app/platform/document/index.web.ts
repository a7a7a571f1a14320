import {useLayoutEffect} from 'react'
import type {DocumentLook} from '#/platform/document/DocumentLook'

/** Tells the browser the page's language, direction and ground, which it uses for scroll bars and fields. */
export function useDocument({language, direction, background, isDark}: DocumentLook): void {
  useLayoutEffect(() => {
    const root = document.documentElement
    root.lang = language
    root.dir = direction
    root.style.colorScheme = isDark ? 'dark' : 'light'
    document.body.style.backgroundColor = background
  }, [language, direction, background, isDark])
}
