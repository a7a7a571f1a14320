import {useDeferredValue, useEffect, useLayoutEffect, useRef, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {shieldTap} from '#/components/floating/TapShield'
import {covered, passed} from '#/platform/covered'
import {Motion} from '#/platform/motion'
import {usePageFocus} from '#/platform/page-focus'
import {PageContent} from '#/shell/router/PageContent'
import {PageKey} from '#/shell/router/PageKey'
import {PageSpace} from '#/shell/router/PageSpace'
import type {Page, Router} from '#/shell/router/Router'
import {ShownProvider} from '#/shell/router/shown'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

const fill = StyleSheet.absoluteFill
const entering = 300
/** The pages of the stack: the top one is shown, those below keep their state. */
export function RouterView({router}: {router: Router}) {
  // Drawn step by step: however much a new page shows, what moves or is touched meanwhile is not held up.
  const {pages: wanted} = useHolderState(router)
  const pages = useDeferredValue(wanted)
  const leaving = useLeavingPages(pages)
  useLayoutEffect(shieldTap, [pages])
  return (
    // While a page is being drawn, a second tap must neither open it once more nor press one of its buttons.
    <View style={[fill, {pointerEvents: pages === wanted ? 'auto' : 'none'}]}>
      {[...pages, ...leaving.list].map((page, index) => (
        <PageView
          key={page.key}
          page={page}
          isTop={index === pages.length - 1}
          isFirst={index === 0}
          onGone={index < pages.length ? undefined : () => leaving.remove(page)}
        />
      ))}
      {/* Panels that let taps beside them through, as over a map, would still take those on their own buttons. */}
      {pages === wanted ? null : <View style={[fill, {pointerEvents: 'auto'}]} />}
    </View>
  )
}

/** Pages that were on top a moment ago and still move out. */
function useLeavingPages(pages: readonly Page[]) {
  const [known, setKnown] = useState({pages, leaving: [] as readonly Page[]})
  if (known.pages !== pages) {
    const top = known.pages.at(-1)
    const isPopped = top && pages.length < known.pages.length && !pages.some(({key}) => key === top.key)
    const leaving = known.leaving.filter(({key}) => !pages.some(page => page.key === key))
    setKnown({pages, leaving: isPopped ? [...leaving, top] : leaving})
  }
  const remove = (page: Page) =>
    setKnown(now => ({...now, leaving: now.leaving.filter(({key}) => key !== page.key)}))
  return {list: known.leaving, remove}
}

interface PageViewProps {
  page: Page
  isTop: boolean
  isFirst: boolean
  /** Given to a page that moves out. */
  onGone: (() => void) | undefined
}

function PageView({page, isTop, isFirst, onGone}: PageViewProps) {
  const {page: ground} = useColors()
  const isLeaving = onGone !== undefined
  const view = useRef<View>(null)
  usePageFocus(view, isTop)
  const isCovered = useIsCovered(!isTop && !isLeaving)
  // After a reload, the pages below the top one are not drawn, and load nothing, until somebody goes back to them.
  const [isDrawn, setIsDrawn] = useState(isTop || page.kept === undefined)
  if (isTop && !isDrawn) setIsDrawn(true)
  return (
    <View
      ref={view}
      {...(isTop ? {} : passed)}
      style={[fill, !isLeaving && {backgroundColor: ground}, isCovered && covered.style]}
    >
      <Motion
        shown={!isLeaving}
        from={isFirst ? 'still' : 'near'}
        enter={isFirst ? 0 : 300}
        leave={150}
        onGone={onGone}
        style={{flex: 1, backgroundColor: ground}}
      >
        <PageKey value={page.key}>
          <ShownProvider value={isTop}>
            <PageSpace name={page.key} path={page.path}>
              {isDrawn ? <PageContent page={page} /> : null}
            </PageSpace>
          </ShownProvider>
        </PageKey>
      </Motion>
    </View>
  )
}

/** A page stays visible until the one above it has come in. */
function useIsCovered(isBelow: boolean): boolean {
  const [isCovered, setIsCovered] = useState(isBelow)
  if (!isBelow && isCovered) setIsCovered(false)
  useEffect(() => {
    const timer = isBelow ? setTimeout(() => setIsCovered(true), entering) : undefined
    return () => clearTimeout(timer)
  }, [isBelow])
  return isCovered
}
