import {useEffect, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {FloatingCubit, type LayerProps} from '#/components/floating/FloatingCubit'
import {Icon} from '#/components/Icon'
import {ProgressRing} from '#/components/ProgressRing'
import {Text} from '#/components/Text'
import {checkIcon} from '#/icons/checkIcon'
import {Motion} from '#/platform/motion'
import {AlertView} from '#/platform/spoken'
import {service} from '#/shell/service'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** In milliseconds, with the time to read it. */
const duration = 1300

/** Shows that an announcement is on its way; resolves when that has been seen. */
export const showSentConfirmation = (page: PageScope, message: string): Promise<unknown> =>
  service(FloatingCubit).open(page, SentLayer, close => (
    <SentConfirmationOverlay message={message} onDone={close} />
  ))

function SentLayer({layer}: LayerProps) {
  return (
    <Motion
      shown={layer.isOpen}
      enter={100}
      leave={120}
      onGone={() => service(FloatingCubit).remove(layer.key)}
      style={StyleSheet.absoluteFill}
    >
      {layer.content}
    </Motion>
  )
}

/** How far a part of the animation is that runs from one moment to another. */
const partOf = (time: number, from: number, to: number) =>
  Math.min(Math.max((time / duration - from) / (to - from), 0), 1)

/** A little too large before it settles. */
const popped = (share: number) => 1 + 2.7 * (share - 1) ** 3 + 1.7 * (share - 1) ** 2

function SentConfirmationOverlay({message, onDone}: {message: string; onDone: () => void}) {
  const colors = useColors()
  const [time, setTime] = useState(0)
  useEffect(() => {
    const begun = Date.now()
    let frame = requestAnimationFrame(function draw() {
      setTime(Date.now() - begun)
      frame = requestAnimationFrame(draw)
    })
    const end = setTimeout(onDone, duration)
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(end)
    }
  }, [])
  return (
    <View style={{flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#00000042'}}>
      <AlertView
        text={message}
        style={{
          alignItems: 'center',
          gap: space.large,
          marginHorizontal: space.larger,
          paddingHorizontal: space.largest,
          paddingVertical: 28,
          borderRadius: corners.larger,
          backgroundColor: colors.surface,
        }}
      >
        <ProgressRing share={partOf(time, 0.23, 0.62)} size={108} color={colors.success}>
          <View
            style={{
              width: 76,
              height: 76,
              alignItems: 'center',
              justifyContent: 'center',
              borderRadius: corners.round,
              backgroundColor: colors.asFill(colors.success),
              transform: [{scale: popped(partOf(time, 0, 0.27))}],
            }}
          >
            <View style={{width: 44 * partOf(time, 0.19, 0.46), overflow: 'hidden'}}>
              <Icon icon={checkIcon} size={44} color={colors.onFill} />
            </View>
          </View>
        </ProgressRing>
        <View style={{opacity: partOf(time, 0.38, 0.62)}}>
          <Text variant="title" align="center">
            {message}
          </Text>
        </View>
      </AlertView>
    </View>
  )
}
