import {useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import type {FocusTrapProps} from '#/platform/focus-trap/FocusTrapProps'
import {focusAt, keepPlace, setHeir} from '#/platform/page-focus/keepPlace'
import {passThrough} from '#/platform/touch/passThrough'
import {useLatest} from '#/state/useLatest'

const reachable =
  'a[href], button:not(:disabled, [tabindex="-1"]), input:not(:disabled), textarea, [tabindex="0"]'

const titles = 'h1, h2, h3, h4, [role="heading"], nav[aria-label], [role="group"][aria-label]'

let described = 0

/** Texts beside the title, such as a question, are read with it. */
function describe(element: HTMLElement, title: Element | null): void {
  const beside = [...(title?.parentElement?.children ?? [])]
  // The toolkit gives a direction to texts, and to fields that hold one.
  const texts = beside.filter(part => part !== title && part.matches('[dir]:not(input, textarea)'))
  for (const text of texts) text.id ||= `said-${++described}`
  const ids = texts.map(({id}) => id).join(' ')
  if (ids !== (element.getAttribute('aria-describedby') ?? '')) element.setAttribute('aria-describedby', ids)
}

/**
 * The Tab key stays inside while this is on top, Escape leaves it, and focus then returns to where it was.
 * In a menu the arrow keys lead from entry to entry.
 */
export function FocusTrap({isActive, isMenu = false, onEscape, children}: FocusTrapProps) {
  const frame = useRef<View>(null)
  // Read before a field inside takes the focus.
  const [opener] = useState(() => document.activeElement as HTMLElement | null)
  const leave = useLatest(onEscape)
  useEffect(() => {
    if (!isActive) return
    const element = frame.current as unknown as HTMLElement
    if (opener) setHeir(element, opener)
    const hasFocus = () => element.contains(document.activeElement)
    const findStops = () => [...element.querySelectorAll<HTMLElement>(reachable)]
    if (!hasFocus()) ((isMenu && findStops()[0]) || element).focus()
    const onKey = (event: KeyboardEvent) => {
      if (event.key === 'Escape') leave.current()
      const stops = findStops()
      const place = stops.indexOf(document.activeElement as HTMLElement)
      const wanted = isMenu && {ArrowDown: place + 1, ArrowUp: place - 1, Home: 0, End: -1}[event.key]
      if (typeof wanted === 'number') {
        event.preventDefault()
        stops.at(wanted % stops.length)?.focus()
      }
      if (event.key !== 'Tab') return
      // Just opened, the sheet itself has the focus, and Shift with Tab would lead to the page below.
      const edges = event.shiftKey ? [element, stops[0]] : [stops.at(-1)]
      if (hasFocus() && !edges.includes(document.activeElement as HTMLElement)) return
      event.preventDefault()
      const next = event.shiftKey ? stops.at(-1) : stops[0]
      next?.focus()
    }
    // Listens before the field does: text fields let no key out.
    document.addEventListener('keydown', onKey, true)
    // When a sheet gets another content, the sheet itself takes the focus, so that its new name is read aloud.
    const letGo = keepPlace(element, {title: titles, next: () => element})
    return () => {
      document.removeEventListener('keydown', onKey, true)
      letGo()
      const giveBack = () => hasFocus() && focusAt(opener)
      // Where the opener has just been replaced, the page knows a moment later by which element.
      if (hasFocus() && !giveBack()) setTimeout(giveBack)
    }
  }, [isActive, isMenu, opener])
  useEffect(() => {
    if (isMenu) return
    const element = frame.current as unknown as HTMLElement
    // The title may come late, and change while the sheet is open.
    const takeName = () => {
      const title = element.querySelector(titles)
      const name = title?.ariaLabel ?? title?.textContent ?? ''
      if (name !== element.ariaLabel) element.ariaLabel = name
      describe(element, title)
    }
    takeName()
    const observer = new MutationObserver(takeName)
    observer.observe(element, {subtree: true, childList: true, characterData: true})
    return () => observer.disconnect()
  }, [isMenu])
  return (
    <View
      ref={frame}
      {...(isMenu ? {} : {role: 'dialog', 'aria-modal': true})}
      tabIndex={-1}
      style={[passThrough, {flexShrink: 1, outlineStyle: 'none'} as object]}
    >
      {children}
    </View>
  )
}
