/** Some browsers on phones can do it. */
export const tremble = (strength: 'medium' | 'heavy'): void => {
  navigator.vibrate?.(strength === 'heavy' ? [60, 40, 60] : 40)
}
