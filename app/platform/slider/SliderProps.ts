export interface SliderProps {
  /** The slider's name for a screen reader. */
  label: string
  value: number
  from: number
  to: number
  step: number
  onChange: (value: number) => void
  isDisabled: boolean
  color: string
  direction: 'rtl' | 'ltr'
}
