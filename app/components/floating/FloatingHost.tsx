import {useEffect} from 'react'
import {BannerView} from '#/components/floating/BannerView'
import {BannerCubit} from '#/components/floating/banner'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {LayerView} from '#/components/floating/LayerView'
import {LoadingOverlayView} from '#/components/floating/LoadingOverlayView'
import {LoadingOverlayCubit} from '#/components/floating/loadingOverlay'
import {MenuLayerView} from '#/components/floating/openMenu'
import {SnackbarView} from '#/components/floating/SnackbarView'
import {SnackbarCubit} from '#/components/floating/snackbar'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useHolderState} from '#/state/useHolder'

/** All that stands above the pages, in one fixed order: sheets and dialogs, news, the waiting cover, messages. */
export function FloatingHost() {
  const {layers} = useHolderState(service(FloatingCubit))
  const {banner} = useHolderState(service(BannerCubit))
  const {waits} = useHolderState(service(LoadingOverlayCubit))
  const {bar} = useHolderState(service(SnackbarCubit))
  const top = layers.findLast(layer => layer.isOpen)
  useEffect(() => top && service(Router).interceptBack(top.dismiss), [top])
  return (
    <>
      {layers.map(layer => {
        const View = layer.kind === 'menu' ? MenuLayerView : LayerView
        return <View key={layer.key} layer={layer} isTop={layer === top} />
      })}
      {banner ? <BannerView key={banner.title} banner={banner} /> : null}
      {waits.length > 0 ? <LoadingOverlayView message={waits.at(-1)?.message} /> : null}
      <SnackbarView bar={bar} />
    </>
  )
}
