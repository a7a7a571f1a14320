import {type ReactNode, useState} from 'react'
import {StyleSheet, useWindowDimensions, View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import {FloatingCubit, type Layer, LayerKey} from '#/components/floating/FloatingCubit'
import {SheetFoot} from '#/components/floating/SheetFoot'
import {Pressable} from '#/components/Pressable'
import {sheetInset} from '#/components/screenSize'
import {transition} from '#/components/transition'
import {DragHandle} from '#/platform/drag-handle'
import {FocusTrap} from '#/platform/focus-trap'
import {useKeyboardHeight} from '#/platform/keyboard'
import {Motion} from '#/platform/motion'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {passThrough} from '#/platform/touch/passThrough'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {PageScopeProvider} from '#/state/useHolder'

/** A sheet at the foot of the screen, a drawer at its side or a dialog in its middle, over a dimmed page. */
export function LayerView({
  layer,
  isTop,
  kind,
}: {
  layer: Layer
  isTop: boolean
  kind: 'sheet' | 'drawer' | 'dialog'
}) {
  const {direction} = useTexts()
  const isSheet = kind === 'sheet'
  const isDrawer = kind === 'drawer'
  const Frame = isSheet ? SheetFrame : isDrawer ? DrawerFrame : DialogFrame
  return (
    <View
      style={[StyleSheet.absoluteFill, {pointerEvents: layer.isOpen ? 'auto' : 'none'}]}
      aria-hidden={!isTop}
    >
      <Motion shown={layer.isOpen} enter={200} leave={150} style={StyleSheet.absoluteFill}>
        <Pressable
          aria-hidden
          onPress={layer.dismiss}
          tabIndex={-1}
          style={[StyleSheet.absoluteFill, {backgroundColor: '#00000066'}]}
        />
      </Motion>
      <Motion
        shown={layer.isOpen}
        from={isSheet ? 'below' : isDrawer ? (direction === 'rtl' ? 'right' : 'left') : 'near'}
        enter={220}
        leave={150}
        onGone={() => service(FloatingCubit).remove(layer.key)}
        style={[passThrough, {flex: 1, justifyContent: isSheet ? 'flex-end' : 'center'}]}
      >
        <FocusTrap isActive={isTop} onEscape={layer.dismiss}>
          <PageScopeProvider page={layer.page}>
            <LayerKey value={layer.key}>
              <CardGround value={1}>
                <Frame onClose={layer.dismiss}>{layer.content}</Frame>
              </CardGround>
            </LayerKey>
          </PageScopeProvider>
        </FocusTrap>
      </Motion>
    </View>
  )
}

interface FrameProps {
  onClose: () => void
  children: ReactNode
}

/** In points: a sheet that is let go so far down closes. */
const closingDistance = 96

function SheetFrame({onClose, children}: FrameProps) {
  const {t} = useTexts()
  const [pulled, setPulled] = useState(0)
  const colors = useColors()
  const {height} = useWindowDimensions()
  const insets = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  const foot = keyboard ? 16 : 16 + insets.bottom
  // How many lists in the sheet end with the room at its foot themselves.
  const [taken, setTaken] = useState(0)
  const [take] = useState(() => (change: number) => setTaken(count => count + change))
  return (
    <View
      style={[
        {
          alignSelf: 'center',
          width: '100%',
          maxWidth: 640,
          maxHeight: height * 0.9 - keyboard,
          marginBottom: keyboard,
          backgroundColor: colors.surface,
          borderTopStartRadius: corners.larger,
          borderTopEndRadius: corners.larger,
          paddingHorizontal: sheetInset,
          paddingBottom: taken > 0 ? 0 : foot,
          transform: [{translateY: pulled}],
        },
        pulled === 0 && transition('transform', 150),
      ]}
    >
      <DragHandle
        label={t('Close')}
        onPress={onClose}
        onDrag={distance => setPulled(Math.max(0, distance))}
        onDrop={(distance = 0) => (distance > closingDistance ? onClose() : setPulled(0))}
      >
        <View style={{alignItems: 'center', paddingTop: space.medium, paddingBottom: space.large}}>
          <View
            style={{
              width: 40,
              height: 4,
              borderRadius: corners.round,
              backgroundColor: colors.mutedText,
              opacity: 0.3,
            }}
          />
        </View>
      </DragHandle>
      <SheetFoot value={{height: foot, take}}>{children}</SheetFoot>
    </View>
  )
}

function DrawerFrame({children}: FrameProps) {
  const colors = useColors()
  const {width, height} = useWindowDimensions()
  return (
    <View
      style={{
        alignSelf: 'flex-start',
        width: Math.min(width * 0.85, 320),
        height,
        backgroundColor: colors.surface,
      }}
    >
      {children}
    </View>
  )
}

function DialogFrame({children}: FrameProps) {
  const colors = useColors()
  const {height} = useWindowDimensions()
  const keyboard = useKeyboardHeight()
  return (
    <View
      style={{
        alignSelf: 'center',
        width: '100%',
        maxWidth: 440,
        maxHeight: height * 0.9 - keyboard,
        marginBottom: keyboard,
        paddingHorizontal: space.larger,
      }}
    >
      <View
        style={{
          flexShrink: 1,
          backgroundColor: colors.surface,
          borderRadius: corners.largest,
          padding: space.larger,
        }}
      >
        {children}
      </View>
    </View>
  )
}
