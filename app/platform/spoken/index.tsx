import {useEffect} from 'react'
import {AccessibilityInfo, Platform, View, type ViewProps} from 'react-native'
import type {AlertViewProps} from '#/platform/spoken/AlertViewProps'

/** Has a screen reader say a text once it has finished its last one. For news that other people see. */
export const say = (text: string): void =>
  AccessibilityInfo.announceForAccessibilityWithOptions(text, {queue: true})

/** Has a screen reader say a text as soon as this is drawn. Draws nothing. */
export function SpokenNews({text}: {text: string}) {
  useEffect(() => {
    if (text) say(text)
  }, [text])
  return null
}

/** Around a failure or news that are read aloud as soon as they come: phones don't do that by a role. */
export const AlertView = ({text, children, ...view}: AlertViewProps) => (
  <View {...view}>
    <SpokenNews text={text} />
    {children}
  </View>
)

/**
 * For a view with a name that is no button. An iPhone says the name only then; Android says it anyway, and would part
 * the view from a button around it.
 */
export const namedView: ViewProps = {accessible: Platform.OS === 'ios'}

/** An iPhone does not say of tabs and a menu's entries that they can be pressed. */
export const pressableRole = (role: ViewProps['role']): ViewProps['role'] =>
  Platform.OS === 'ios' && (role === 'tab' || role === 'menuitem') ? 'button' : role
