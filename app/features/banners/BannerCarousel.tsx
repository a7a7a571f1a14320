import {useEffect, useRef, useState} from 'react'
import {AccessibilityInfo, View} from 'react-native'
import {transition} from '#/components/transition'
import {lifecycle} from '#/platform/lifecycle'
import {Pager} from '#/platform/pager'
import {StoredFileImage} from '#/school/files/StoredFileImage'
import {useIsShown} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {columns, stacked} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useLatest} from '#/state/useLatest'

/** Width to height, in which all banners are shown. */
export const bannerShape = 16 / 7

/** Banners one after another: swiped, or turning by themselves. */
export function BannerCarousel({fileIds}: {fileIds: readonly string[]}) {
  const {t, direction} = useTexts()
  const colors = useColors()
  const [turned, setTurned] = useState(0)
  const count = fileIds.length
  const index = turned < count ? turned : 0
  const hold = useAutomaticTurns(count, () => setTurned((index + 1) % count))
  if (count === 0) return null
  return (
    <View style={stacked.small}>
      <View style={{aspectRatio: bannerShape, borderRadius: corners.larger, overflow: 'hidden'}}>
        <Pager
          label={t('banners.title')}
          index={index}
          onChange={setTurned}
          onHold={hold}
          direction={direction}
          pages={fileIds.map(fileId => (
            <View key={fileId} style={{flex: 1, backgroundColor: colors.mutedSurface}}>
              <StoredFileImage fileId={fileId} width="100%" height="100%" />
            </View>
          ))}
        />
      </View>
      {count > 1 ? <Dots count={count} index={index} /> : null}
    </View>
  )
}

/**
 * Calls back every five seconds while the page is seen and nobody holds the banners, unless the user wants no
 * motion on the screen. Returns how to hold them.
 */
function useAutomaticTurns(count: number, turn: () => void): (isHeld: boolean) => void {
  const isShown = useIsShown()
  const isHeld = useRef(false)
  const latest = useLatest(turn)
  useEffect(() => {
    if (count < 2 || !isShown) return
    const timer = setInterval(async () => {
      if (!lifecycle.isInForeground) return
      const isStill = await AccessibilityInfo.isReduceMotionEnabled()
      if (!isHeld.current && !isStill) latest.current()
    }, 5000)
    return () => clearInterval(timer)
  }, [count, isShown])
  return held => {
    isHeld.current = held
  }
}

function Dots({count, index}: {count: number; index: number}) {
  const colors = useColors()
  return (
    <View style={[columns.tight, {justifyContent: 'center'}]}>
      {Array.from({length: count}, (_, dot) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          key={dot}
          style={[
            {
              width: dot === index ? 20 : 8,
              height: 8,
              borderRadius: corners.round,
              backgroundColor: dot === index ? colors.brand : withOpacity(colors.brand, 0.25),
            },
            transition('width, background-color', 250),
          ]}
        />
      ))}
    </View>
  )
}
