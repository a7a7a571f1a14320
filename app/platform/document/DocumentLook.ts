export interface DocumentLook {
  language: string
  direction: 'rtl' | 'ltr'
  background: string
  /** The line around the element that has the keyboard's focus. */
  focus: string
  isDark: boolean
}
