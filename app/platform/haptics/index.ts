import {ImpactFeedbackStyle, impactAsync} from 'expo-haptics'

/** Lets the phone tremble. Where it cannot, nothing happens. */
export const tremble = (strength: 'medium' | 'heavy'): void => {
  impactAsync(strength === 'heavy' ? ImpactFeedbackStyle.Heavy : ImpactFeedbackStyle.Medium).catch(() => {})
}
