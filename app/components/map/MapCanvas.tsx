import {useEffect, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {MapSupportGate} from '#/components/map/MapSupportGate'
import {mapSettings} from '#/components/map/mapSettings'
import {Spinner} from '#/components/Spinner'
import {connectivity} from '#/platform/connectivity'
import {VectorMap} from '#/platform/map'
import type {VectorMapProps} from '#/platform/map/VectorMapProps'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

const patience = 10_000

type MapCanvasProps = Omit<VectorMapProps, 'styleAddress' | 'onFail'>

/**
 * A map that fills its place. While it loads, a spinner covers it; when it cannot load, "Retry" draws a new one, and so
 * does the network when it is back.
 */
export function MapCanvas(props: MapCanvasProps) {
  const [attempt, setAttempt] = useState(1)
  return (
    <MapSupportGate>
      <MapAttempt key={attempt} {...props} onRetry={() => setAttempt(attempt + 1)} />
    </MapSupportGate>
  )
}

function MapAttempt({onRetry, onLoad, ...map}: MapCanvasProps & {onRetry: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>('loading')
  useEffect(() => {
    if (state !== 'loading') return
    const timer = setTimeout(() => setState('failed'), patience)
    return () => clearTimeout(timer)
  }, [state])
  // A driver who has come through a dead zone has no hand free to ask again.
  useEffect(
    () => (state === 'failed' ? connectivity.listen(kind => kind !== 'none' && onRetry()) : undefined),
    [state],
  )

  return (
    <View style={{flex: 1}}>
      {state === 'failed' ? null : (
        <VectorMap
          {...map}
          styleAddress={mapSettings.styleUrl}
          onLoad={control => {
            setState('loaded')
            onLoad(control)
          }}
          onFail={() => setState('failed')}
        />
      )}
      {state === 'loaded' ? null : (
        <View style={[StyleSheet.absoluteFill, {backgroundColor: colors.page, justifyContent: 'center'}]}>
          {state === 'loading' ? (
            <Spinner size={32} />
          ) : (
            <ErrorView message={t("Couldn't load the map — check your connection")} onRetry={onRetry} />
          )}
        </View>
      )}
    </View>
  )
}
