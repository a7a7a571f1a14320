import {useContext} from 'react'
import {leavePage} from '#/session/goBack'
import {PageKey} from '#/shell/router/PageKey'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/**
 * Gives what a page calls when its work is done; it goes back, or where `goOn` leads. Whoever has left the page
 * meanwhile stays where they are. Whoever has opened another one on top, as a notification does, stays there too,
 * and this page goes when they come back to it.
 */
export function useLeavePage(): (goOn?: () => void) => void {
  const key = useContext(PageKey)
  return (goOn = leavePage) => {
    const router = service(Router)
    const isOnTop = () => router.current?.key === key
    if (isOnTop()) return goOn()
    const stop = router.listen(({pages}) => {
      if (!isOnTop() && pages.some(page => page.key === key)) return
      stop()
      if (isOnTop()) goOn()
    })
  }
}
