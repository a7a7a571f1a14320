import {ImpactFeedbackStyle, impactAsync} from 'expo-haptics'

/** Has the phone vibrate, if it can. */
export const tremble = (strength: 'medium' | 'heavy'): void => {
  impactAsync(strength === 'heavy' ? ImpactFeedbackStyle.Heavy : ImpactFeedbackStyle.Medium).catch(() => {})
}
