/** How large a phone is, and how its owner has set it. */
export interface PhoneSetup {
  readonly width: number
  readonly height: number
  /** How many times as large as usual all text is. */
  readonly textScale: number
  readonly colors: 'light' | 'dark'
  readonly language: 'ar' | 'en'
}

export const usualPhone: PhoneSetup = {
  width: 412,
  height: 892,
  textScale: 1,
  colors: 'light',
  language: 'ar',
}
