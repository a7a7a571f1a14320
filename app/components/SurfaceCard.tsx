import {type ReactNode, useContext} from 'react'
import type {StyleProp, ViewStyle} from 'react-native'
import {View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import {Pressable} from '#/components/Pressable'
import {useScreenSize} from '#/components/screenSize'
import {transition} from '#/components/transition'
import {useCardLook} from '#/components/useCardLook'

const cardPadding = {phone: 16, tablet: 20, desktop: 24}

/** The card gives way under the finger. */
const pressedCard = {transform: [{scale: 0.96}]}

interface SurfaceCardProps {
  children: ReactNode
  /** How far the card stands out: unless told otherwise, far enough to be told from the page or sheet below it. */
  level?: number
  padding?: number
  radius?: number
  onPress?: (() => void) | undefined
  /** A screen reader's text for a card that can be tapped; without it, all of the card's texts. */
  label?: string
  /**
   * Buttons at the card's end. Inside a view that can be tapped, a screen reader would not find them. Null where there
   * are none at the moment: then the card is not drawn anew when they come or go, and stays under the finger.
   */
  trailing?: ReactNode
  /** Puts `trailing` below the rest, whose words need the whole width. */
  trailsBelow?: boolean
  /** The card's place among its neighbours. */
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
  // Cards on this card are drawn so that they can be told from it.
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
