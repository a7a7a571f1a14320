import {useContext, useEffect, useRef} from 'react'
import {type Question, showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {askBeforeClosing} from '#/platform/closing'
import {leavePage} from '#/session/goBack'
import {PageKey} from '#/shell/router/PageKey'
import {Router} from '#/shell/router/Router'
import {useIsShown} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'
import {PageScope} from '#/state/useHolder'
import {useLatest} from '#/state/useLatest'

/** Whether the user agrees to lose their input. A page may have words of its own for the question. */
export const askToDiscard = (page: PageScope, question?: Partial<Question>): Promise<boolean> =>
  showConfirmDialog(page, {
    title: translate('form.discard.title'),
    message: translate('form.discard.body'),
    confirmLabel: translate('form.discard.confirm'),
    isDestructive: true,
    ...question,
  })

interface Leaving {
  /** Somebody who goes back during a save need not wait, and is not asked. */
  isSaving?: boolean
  /** In words of the page's own. */
  question?: Question | undefined
  /** Called when the user leaves without saving. */
  giveUp?: () => void
}

/** While there is unsaved input, going back asks first, and so does a browser that is to close or reload the page. */
export function useAskBeforeLeaving(
  hasUnsaved: boolean,
  {isSaving = false, question, giveUp}: Leaving = {},
): void {
  const pageKey = useContext(PageKey)
  const isShown = useIsShown()
  const closeQuestion = useRef(() => {})
  const latestGiveUp = useLatest(giveUp)
  useEffect(() => {
    if (!hasUnsaved) return
    const goOn = askBeforeClosing()
    return () => {
      goOn()
      // All is saved by now, or the page has gone.
      closeQuestion.current()
    }
  }, [hasUnsaved])
  useEffect(() => {
    if (!hasUnsaved || isSaving) return
    const ask = async () => {
      const scope = new PageScope()
      closeQuestion.current = () => scope.close()
      if (!(await askToDiscard(scope, question))) return
      latestGiveUp.current?.()
      leavePage()
    }
    return service(Router).interceptBack(() => void runSingleFlight('leave-form', undefined, ask), pageKey)
    // Registered anew when its user comes back to the page: Back must ask on a window's first page, too.
  }, [hasUnsaved, isSaving, isShown, pageKey, question])
}
