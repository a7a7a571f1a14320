import {useEffect} from 'react'
import {setDocumentTitle} from '#/platform/document'
import {useIsShown} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'

/** Names the browser's tab after the page, while that is on the screen. */
export function usePageTitle(title: string | undefined): void {
  const {t} = useTexts()
  const isShown = useIsShown()
  const program = t('Sudrin')
  useEffect(() => {
    if (isShown && title) setDocumentTitle(title === program ? title : `${title} · ${program}`)
  }, [isShown, title, program])
}
