import {useContext} from 'react'
import {FloatingCubit, LayerKey} from '#/components/floating/FloatingCubit'
import {PageKey} from '#/shell/router/PageKey'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/**
 * Asks whether the page or sheet around a view has been left: an old phone still shows it for a while, and takes taps
 * and keys there.
 */
export function useIsLeft(): () => boolean {
  const pageKey = useContext(PageKey)
  const layerKey = useContext(LayerKey)
  return () =>
    (pageKey !== undefined && !service(Router).state.pages.some(({key}) => key === pageKey)) ||
    (layerKey !== undefined &&
      !service(FloatingCubit).state.layers.some(({key, isOpen}) => key === layerKey && isOpen))
}
