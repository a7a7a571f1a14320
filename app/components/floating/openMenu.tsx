import {type RefObject, useState} from 'react'
import {ScrollView, StyleSheet, useWindowDimensions, View} from 'react-native'
import {FloatingCubit, type Layer} from '#/components/floating/FloatingCubit'
import {floatingLook} from '#/components/floating/floatingLook'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {FocusTrap} from '#/platform/focus-trap'
import {Motion} from '#/platform/motion'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {passThrough} from '#/platform/touch/passThrough'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

export interface MoreOptionsItem {
  icon: IconShape
  label: string
  onPress: () => void
  isDestructive?: boolean
  /** Shown, and not to be picked: its label says why. */
  isDisabled?: boolean
}

/** The place of a button on the screen. */
interface Place {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

const itemHeight = 48

/** How often a menu was asked for. */
let asked = 0

/** Opens a menu beside the tapped button, and runs the action that is picked. `name` is for a screen reader. */
export function openMenu(
  page: PageScope,
  opener: RefObject<View | null>,
  items: readonly MoreOptionsItem[],
  name: string,
): void {
  const turn = ++asked
  opener.current?.measureInWindow(async (x, y, width, height) => {
    // An old phone hears the second tap of a double tap before it has measured for the first.
    if (turn !== asked) return
    const picked = await service(FloatingCubit).open<MoreOptionsItem>(
      page,
      MenuLayerView,
      close => <Menu name={name} items={items} opener={{x, y, width, height}} onPick={close} />,
      true,
    )
    picked?.onPress()
  })
}

function MenuLayerView({layer, isTop}: {layer: Layer; isTop: boolean}) {
  const {t} = useTexts()
  return (
    <View
      style={[StyleSheet.absoluteFill, {pointerEvents: layer.isOpen ? 'auto' : 'none'}]}
      aria-hidden={!isTop}
    >
      <Pressable label={t('Close')} onPress={layer.dismiss} tabIndex={-1} style={StyleSheet.absoluteFill} />
      <FocusTrap isMenu isActive={isTop} onEscape={layer.dismiss}>
        <Motion
          shown={layer.isOpen}
          enter={120}
          leave={100}
          onGone={() => service(FloatingCubit).remove(layer.key)}
        >
          {layer.content}
        </Motion>
      </FocusTrap>
    </View>
  )
}

interface MenuProps {
  name: string
  items: readonly MoreOptionsItem[]
  opener: Place
  onPick: (item: MoreOptionsItem) => void
}

function Menu({name, items, opener, onPick}: MenuProps) {
  const colors = useColors()
  const {direction} = useTexts()
  const screen = useWindowDimensions()
  const insets = useSafeAreaInsets()
  const left = opener.x
  const right = screen.width - opener.x - opener.width
  const [before, after] = direction === 'rtl' ? [right, left] : [left, right]
  const usualHeight = items.length * itemHeight + 16
  // In large letters an item may take two lines.
  const [height, setHeight] = useState(usualHeight)
  const head = 8 + insets.top
  const foot = screen.height - insets.bottom
  const fitsBelow = opener.y + opener.height + height < foot
  return (
    <View
      style={[
        passThrough,
        {
          position: 'absolute',
          top: fitsBelow ? opener.y + opener.height : Math.max(head, Math.min(opener.y, foot) - height),
        },
        // The menu grows from the nearer edge into the screen.
        before < after
          ? {start: Math.max(8, before), end: 8, alignItems: 'flex-start'}
          : {start: 8, end: Math.max(8, after), alignItems: 'flex-end'},
      ]}
    >
      <View
        role="menu"
        aria-label={name}
        onLayout={({nativeEvent}) => setHeight(Math.max(usualHeight, nativeEvent.layout.height - 2))}
        style={{minWidth: 180, maxHeight: foot - head, ...floatingLook(colors)}}
      >
        <ScrollView style={{flexGrow: 0}} contentContainerStyle={{paddingVertical: space.small}}>
          {items.map(item => (
            <MenuItem key={item.label} item={item} onPress={() => onPick(item)} />
          ))}
        </ScrollView>
      </View>
    </View>
  )
}

function MenuItem({
  item: {icon, label, isDestructive, isDisabled},
  onPress,
}: {
  item: MoreOptionsItem
  onPress: () => void
}) {
  const colors = useColors()
  const color = isDestructive ? colors.asText(colors.error) : undefined
  return (
    <Pressable
      role="menuitem"
      disabled={isDisabled}
      // The arrow keys also lead to a disabled entry, so that everybody hears why it is one.
      tabIndex={0}
      onPress={onPress}
      style={{
        minHeight: itemHeight,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        paddingHorizontal: space.large,
        // Between two items that take two lines each.
        paddingVertical: space.tiny,
      }}
    >
      <Icon icon={icon} size={20} color={color ?? colors.asText(colors.mutedText)} />
      <Text grow tone={isDisabled ? 'muted' : 'text'} color={color}>
        {label}
      </Text>
    </Pressable>
  )
}
