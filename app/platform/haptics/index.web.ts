/** Some browsers on phones can vibrate. */
export const tremble = (strength: 'medium' | 'heavy'): void => {
  navigator.vibrate?.(strength === 'heavy' ? [60, 40, 60] : 40)
}
