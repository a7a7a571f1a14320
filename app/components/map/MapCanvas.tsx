import {useEffect, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {noteTap} from '#/components/floating/TapShield'
import {MapSupportGate} from '#/components/map/MapSupportGate'
import {mapSettings} from '#/components/map/mapSettings'
import {Spinner} from '#/components/Spinner'
import {VectorMap} from '#/platform/map'
import type {VectorMapProps} from '#/platform/map/VectorMapProps'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** After so long without its style, in milliseconds, "Retry" is offered. */
const patience = 10_000

interface MapCanvasProps extends Omit<VectorMapProps, 'label' | 'styleAddress' | 'onBegin' | 'onFail'> {
  /** "Map" unless told otherwise. */
  label?: string
}

/**
 * A map that fills its place. While it loads, a spinner covers it; when it cannot load, "Retry" draws a new one, and so
 * does the network when it is back. A slow line may still bring it by itself.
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
  const [state, setState] = useState<'fetched' | 'loading' | 'late' | 'loaded' | 'failed'>('fetched')
  useEffect(() => {
    if (state !== 'loading') return
    const timer = setTimeout(() => setState('late'), patience)
    return () => clearTimeout(timer)
  }, [state])
  const isMissing = state === 'late' || state === 'failed'

  return (
    <View
      style={{flex: 1}}
      // A sheet that a tap on the map opens takes no second tap, as behind buttons.
      onStartShouldSetResponderCapture={event => {
        noteTap(event)
        return false
      }}
    >
      {state === 'failed' ? null : (
        <VectorMap
          label={t('Map')}
          {...map}
          styleAddress={mapSettings.styleUrl}
          onBegin={() => setState('loading')}
          onLoad={control => {
            setState('loaded')
            onLoad(control)
          }}
          onFail={() => setState('failed')}
        />
      )}
      {state === 'loaded' ? null : (
        <View style={[StyleSheet.absoluteFill, {backgroundColor: colors.page, justifyContent: 'center'}]}>
          {isMissing ? (
            <ErrorView message={t("Couldn't load the map — check your connection")} onRetry={onRetry} />
          ) : (
            <Spinner size={32} />
          )}
        </View>
      )}
    </View>
  )
}
