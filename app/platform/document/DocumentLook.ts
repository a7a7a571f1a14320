export interface DocumentLook {
  language: string
  direction: 'rtl' | 'ltr'
  background: string
  /** Around what the keyboard is on. */
  focus: string
  isDark: boolean
}
