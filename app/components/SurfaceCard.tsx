import {type ReactNode, useContext} from 'react'
import type {StyleProp, ViewStyle} from 'react-native'
import {View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import {Pressable} from '#/components/Pressable'
import {useScreenSize} from '#/components/screenSize'
import {transition} from '#/components/transition'
import {useColors} from '#/shell/theme/useColors'

const cardPadding = {phone: 16, tablet: 20, desktop: 24}

/** It gives way under the finger. */
const pressedCard = {transform: [{scale: 0.96}]}

interface SurfaceCardProps {
  children: ReactNode
  /** How far it stands out: by itself so far that it can be told from the page or sheet below it. */
  level?: number
  padding?: number
  radius?: number
  onPress?: () => void
  /** What a screen reader says for a card that can be tapped; without it, all of its texts. */
  label?: string
  /**
   * Buttons at the card's end. Inside what can be tapped itself, a screen reader would not find them. Null where there
   * are none at the moment: when they come or go, what lies under a finger stays.
   */
  trailing?: ReactNode
  /** `trailing` stands below the rest, which its words would leave too little room beside them. */
  trailsBelow?: boolean
  /** Where it stands among its neighbours. */
  style?: StyleProp<ViewStyle>
}

/** The card that all sorts of content stand on. */
export function SurfaceCard({
  children,
  level: given,
  padding,
  radius = 16,
  onPress,
  label,
  trailing,
  trailsBelow = false,
  style,
}: SurfaceCardProps) {
  const colors = useColors()
  const size = useScreenSize()
  const ground = useContext(CardGround)
  const level = given ?? ground
  const tones = [colors.surface, colors.mutedSurface, colors.tint, colors.topBar]
  const inset = padding ?? cardPadding[size]
  const look: StyleProp<ViewStyle> = [
    {
      borderRadius: radius,
      backgroundColor: tones[level] ?? colors.mutedSurface,
    },
    colors.brightness === 'light' && {
      borderWidth: 1,
      borderColor: colors.strongOutline,
      boxShadow: '0 1px 3px #0000000A',
    },
    style,
  ]
  if (trailing === undefined) {
    const whole = [look, {padding: inset}]
    if (!onPress) return <View style={whole}>{children}</View>
    return (
      <Pressable
        label={label}
        onPress={onPress}
        style={[whole, transition('transform', 120)]}
        pressedStyle={pressedCard}
      >
        {children}
      </Pressable>
    )
  }
  const content = {flexGrow: 1, flexShrink: 1, padding: inset, borderRadius: radius}
  return (
    <View style={[look, !trailsBelow && {flexDirection: 'row', alignItems: 'center'}]}>
      {onPress ? (
        <Pressable label={label} onPress={onPress} style={[content, {alignSelf: 'stretch'}]}>
          {children}
        </Pressable>
      ) : (
        <View style={content}>{children}</View>
      )}
      {trailing}
    </View>
  )
}
