import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Leaves all pages and sheets above a page. Their unsent texts are kept. */
export function bringPageToFront(key: number): void {
  const router = service(Router)
  if (!router.state.pages.some(page => page.key === key)) return
  while (router.current?.key !== key) router.pop()
  const {layers} = service(FloatingCubit).state
  for (const {place, isOpen, dismiss} of layers) if (isOpen && place === key) dismiss()
}
