import {type ReactNode, useEffect} from 'react'
import {StyleSheet, View} from 'react-native'
import {FaultBoundary} from '#/components/FaultBoundary'
import {AppSnackbarView} from '#/components/floating/AppSnackbarView'
import {BannerCubit} from '#/components/floating/BannerCubit'
import {FloatingCubit, type Layer} from '#/components/floating/FloatingCubit'
import {LoadingOverlayCubit} from '#/components/floating/LoadingOverlayCubit'
import {SnackbarCubit, showAppSnackbar} from '#/components/floating/snackbar'
import {TapShield} from '#/components/floating/TapShield'
import {TooltipCubit} from '#/components/floating/TooltipCubit'
import {covered} from '#/platform/covered'
import {passThrough} from '#/platform/touch/passThrough'
import {PageKey} from '#/shell/router/PageKey'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useHolderState} from '#/state/useHolder'

/** All that stands above the pages, in one fixed order: sheets and dialogs, news, the waiting cover, messages, hints. */
export function FloatingHost() {
  const {layers, turns} = useHolderState(service(FloatingCubit))
  const {banner} = useHolderState(service(BannerCubit))
  const wait = useHolderState(service(LoadingOverlayCubit), ({waits}) => waits.at(-1))
  const {bar} = useHolderState(service(SnackbarCubit))
  const {tip} = useHolderState(service(TooltipCubit))
  const place = useHolderState(service(Router), ({pages}) => pages.at(-1)?.key)
  const top = layers.findLast(layer => layer.isOpen && layer.place === place)
  useEffect(() => top && service(Router).interceptBack(top.dismiss), [top])
  return (
    <>
      {layers.map(layer => (
        <Space key={layer.key} isCovered={layer.place !== place}>
          <FaultBoundary place="floating" onFault={() => dropFaulty(layer)}>
            <PageKey value={layer.place}>
              <layer.View layer={layer} isTop={layer === top} />
            </PageKey>
          </FaultBoundary>
        </Space>
      ))}
      {turns > 0 ? <TapShield key={`turn ${turns}`} isSmall /> : null}
      {banner ? <banner.View key={banner.key} banner={banner} /> : null}
      {wait ? <wait.View message={wait.message} /> : null}
      <AppSnackbarView bar={bar} isSheetOpen={top !== undefined && !top.isMenu} />
      {tip ? <tip.View tip={tip} /> : null}
    </>
  )
}

function Space({isCovered, children}: {isCovered: boolean; children: ReactNode}) {
  return (
    <View
      {...(isCovered ? covered : {})}
      style={[StyleSheet.absoluteFill, passThrough, isCovered && covered.style]}
    >
      {children}
    </View>
  )
}

function dropFaulty(layer: Layer): void {
  service(FloatingCubit).drop(layer)
  showAppSnackbar(translate('Something went wrong'), 'error')
}
