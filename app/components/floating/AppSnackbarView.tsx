import {useEffect, useState} from 'react'
import {PageFeet, type Snackbar, SnackbarCubit, type SnackbarType} from '#/components/floating/snackbar'
import {doubleTap} from '#/components/floating/TapShield'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {infoIcon} from '#/icons/infoIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {warningIcon} from '#/icons/warningIcon'
import {useKeyboardHeight} from '#/platform/keyboard'
import {Motion} from '#/platform/motion'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {SpokenNews} from '#/platform/spoken'
import {passThrough} from '#/platform/touch/passThrough'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

const looks: {
  readonly [type in SnackbarType]: readonly [
    IconShape,
    'solidSuccess' | 'solidError' | 'brand' | 'solidWarning',
  ]
} = {
  success: [checkCircleIcon, 'solidSuccess'],
  error: [warningCircleIcon, 'solidError'],
  info: [infoIcon, 'brand'],
  warning: [warningIcon, 'solidWarning'],
}

/** In points: the usual height of a page's foot. Buttons that float over lists stand there, too. */
const usualFoot = 76

/** The present message, and the one before while it still slides out. */
export function AppSnackbarView({bar, isSheetOpen}: {bar: Snackbar | undefined; isSheetOpen: boolean}) {
  const [shown, setShown] = useState<readonly Snackbar[]>([])
  if (bar && !shown.includes(bar)) setShown([...shown, bar])
  return shown.map(one => (
    <Bar
      key={one.key}
      bar={one}
      isCurrent={one === bar}
      isSheetOpen={isSheetOpen}
      onGone={() => setShown(now => now.filter(other => other !== one))}
    />
  ))
}

interface BarProps {
  bar: Snackbar
  isCurrent: boolean
  isSheetOpen: boolean
  onGone: () => void
}

function Bar({bar, isCurrent, isSheetOpen, onGone}: BarProps) {
  const colors = useColors()
  const insets = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  // The message leaves the page's foot free, also on its way in: the buttons there are pressed again.
  const [page] = useState(() => service(Router).current?.key)
  const ownFoot = useHolderState(service(PageFeet), ({heights}) => heights.get(page) ?? 0)
  const foot = Math.max(usualFoot + insets.bottom, ownFoot)
  // At the foot it would lie on the sheet, or on the field that is typed into. Once up there, it stays.
  const [isHigh, setIsHigh] = useState(false)
  if (!isHigh && (isSheetOpen || keyboard > 0)) setIsHigh(true)
  const [icon, color] = looks[bar.type]
  const [shownAt] = useState(() => Date.now())
  // The message slides in over the button that called it: the second tap of a double tap must not close it.
  const leave = () => {
    if (Date.now() - shownAt > doubleTap) service(SnackbarCubit).dismiss(bar.key)
  }
  useEffect(() => {
    const timer = setTimeout(() => service(SnackbarCubit).dismiss(bar.key), bar.duration)
    return () => clearTimeout(timer)
  }, [bar])
  return (
    <Motion
      shown={isCurrent}
      from="near"
      enter={220}
      leave={220}
      onGone={onGone}
      style={[
        passThrough,
        {
          position: 'absolute',
          start: 16,
          end: 16,
          ...(isHigh ? {top: 8 + insets.top} : {bottom: 8 + foot}),
          alignItems: 'center',
        },
      ]}
    >
      <Pressable
        role={bar.isInSight ? 'none' : 'alert'}
        // The message goes by itself: no key has to reach it.
        tabIndex={-1}
        onPress={leave}
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          gap: space.medium,
          width: '100%',
          maxWidth: 640,
          paddingHorizontal: space.large,
          paddingVertical: space.medium,
          borderRadius: corners.medium,
          backgroundColor: colors.asFill(colors[color]),
          boxShadow: '0 4px 12px #00000026',
        }}
      >
        {bar.isInSight ? null : <SpokenNews text={bar.text} />}
        <Icon icon={icon} size={20} color={colors.onFill} />
        <Text tone="onFill" grow>
          {bar.text}
        </Text>
      </Pressable>
    </Motion>
  )
}
