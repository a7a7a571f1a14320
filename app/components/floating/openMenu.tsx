import {type RefObject, useState} from 'react'
import {StyleSheet, useWindowDimensions, View} from 'react-native'
import {FloatingCubit, type Layer} from '#/components/floating/FloatingCubit'
import {floatingLook} from '#/components/floating/floatingLook'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {FocusTrap} from '#/platform/focus-trap'
import {Motion} from '#/platform/motion'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

export interface MoreOptionsItem {
  icon: IconShape
  label: string
  onPress: () => void
  isDestructive?: boolean
}

/** Where something stands on the screen. */
interface Place {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

const itemHeight = 48

/** How often a menu was asked for. */
let asked = 0

/** Opens a menu beside what was tapped, and runs the action that is picked. A screen reader says its name. */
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
    const picked = await service(FloatingCubit).open<MoreOptionsItem>(page, MenuLayerView, close => (
      <Menu name={name} items={items} opener={{x, y, width, height}} onPick={close} />
    ))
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
      <Pressable
        label={t('Close')}
        onPress={layer.dismiss}
        focusable={false}
        style={StyleSheet.absoluteFill}
      />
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
  const left = opener.x
  const right = screen.width - opener.x - opener.width
  const [before, after] = direction === 'rtl' ? [right, left] : [left, right]
  const usualHeight = items.length * itemHeight + 16
  // In large letters an item may take two lines.
  const [height, setHeight] = useState(usualHeight)
  const fitsBelow = opener.y + opener.height + height < screen.height
  return (
    <View
      role="menu"
      aria-label={name}
      onLayout={({nativeEvent}) => setHeight(Math.max(usualHeight, nativeEvent.layout.height - 2))}
      style={{
        position: 'absolute',
        // It grows from the nearer edge into the screen.
        ...(before < after ? {start: Math.max(8, before)} : {end: Math.max(8, after)}),
        top: fitsBelow ? opener.y + opener.height : Math.max(8, opener.y - height),
        minWidth: 180,
        maxWidth: screen.width - 16,
        paddingVertical: 8,
        ...floatingLook(colors),
      }}
    >
      {items.map(item => {
        const color = item.isDestructive ? colors.asText(colors.error) : undefined
        return (
          <Pressable
            key={item.label}
            role="menuitem"
            onPress={() => onPick(item)}
            style={{
              minHeight: itemHeight,
              flexDirection: 'row',
              alignItems: 'center',
              gap: 12,
              paddingHorizontal: 16,
            }}
          >
            <Icon icon={item.icon} size={20} color={color ?? colors.asText(colors.mutedText)} />
            <Text grow {...(color ? {color} : {})}>
              {item.label}
            </Text>
          </Pressable>
        )
      })}
    </View>
  )
}
