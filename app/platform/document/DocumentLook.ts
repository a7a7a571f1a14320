export interface DocumentLook {
  language: string
  direction: 'rtl' | 'ltr'
  background: string
  isDark: boolean
}
