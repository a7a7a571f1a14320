import type {SliderProps} from '#/platform/slider/SliderProps'

export function Slider({label, value, from, to, step, onChange, isDisabled, color, direction}: SliderProps) {
  return (
    <input
      type="range"
      aria-label={label}
      value={value}
      min={from}
      max={to}
      step={step}
      disabled={isDisabled}
      dir={direction}
      onChange={event => onChange(event.target.valueAsNumber)}
      style={{width: '100%', height: 44, margin: 0, accentColor: color}}
    />
  )
}
