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

/** Whether the user is content to lose what they have entered; in words of the page's own where it has some. */
export const askToDiscard = (page: PageScope, question?: Partial<Question>): Promise<boolean> =>
  showConfirmDialog(page, {
    title: translate('form.discard.title'),
    message: translate('form.discard.body'),
    confirmLabel: translate('form.discard.confirm'),
    isDestructive: true,
    ...question,
  })

interface Leaving {
  /** Whoever goes back meanwhile need not wait, and is not asked. */
  isSaving?: boolean
  /** In words of the page's own. */
  question?: Question | undefined
  /** Its user leaves without saving. */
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
    // Anew when its user comes back to it: on a window's first page, too, Back is then to ask.
  }, [hasUnsaved, isSaving, isShown, pageKey, question])
}
