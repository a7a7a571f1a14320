import {useContext} from 'react'
import {leavePage} from '#/session/goBack'
import {PageKey} from '#/shell/router/PageKey'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/**
 * Gives the function that a page calls when its work is done: it goes back, or where `goOn` leads. Where the page has
 * been left meanwhile, nothing moves. Where another page lies on top, such as one that a notification opened, this one
 * goes when its user comes back to it.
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
