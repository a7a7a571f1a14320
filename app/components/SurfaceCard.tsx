import {type ReactNode, useContext} from 'react'
import type {StyleProp, ViewStyle} from 'react-native'
import {View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import {Pressable} from '#/components/Pressable'
import {useScreenSize} from '#/components/screenSize'
import {transition} from '#/components/transition'
import {useCardLook} from '#/components/useCardLook'

const cardPadding = {phone: 16, tablet: 20, desktop: 24}

/** It gives way under the finger. */
const pressedCard = {transform: [{scale: 0.96}]}

interface SurfaceCardProps {
  children: ReactNode
  /** How far it stands out: by itself so far that it can be told from the page or sheet below it. */
  level?: number
  padding?: number
  radius?: number
  onPress?: (() => void) | undefined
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
  level,
  padding,
  radius = 16,
  onPress,
  label,
  trailing,
  trailsBelow = false,
  style,
}: SurfaceCardProps) {
  const size = useScreenSize()
  const ground = useContext(CardGround)
  const inset = padding ?? cardPadding[size]
  const look = [{borderRadius: radius}, useCardLook(level ?? ground), style]
  // A card on a card can be told from it too.
  const content = <CardGround value={1}>{children}</CardGround>
  if (trailing === undefined) {
    const whole = [look, {padding: inset}]
    if (!onPress) return <View style={whole}>{content}</View>
    return (
      <Pressable
        label={label}
        onPress={onPress}
        style={[whole, transition('transform', 120)]}
        pressedStyle={pressedCard}
      >
        {content}
      </Pressable>
    )
  }
  const inner = {flexGrow: 1, flexShrink: 1, padding: inset, borderRadius: radius}
  return (
    <View style={[look, !trailsBelow && {flexDirection: 'row', alignItems: 'center'}]}>
      {onPress ? (
        <Pressable label={label} onPress={onPress} style={[inner, {alignSelf: 'stretch'}]}>
          {content}
        </Pressable>
      ) : (
        <View style={inner}>{content}</View>
      )}
      {trailing}
    </View>
  )
}
