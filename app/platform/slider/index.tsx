import NativeSlider from '@react-native-community/slider'
import type {SliderProps} from '#/platform/slider/SliderProps'

export function Slider({label, value, from, to, step, onChange, isDisabled, color, direction}: SliderProps) {
  return (
    <NativeSlider
      accessibilityLabel={label}
      value={value}
      minimumValue={from}
      maximumValue={to}
      step={step}
      onValueChange={onChange}
      disabled={isDisabled}
      minimumTrackTintColor={color}
      thumbTintColor={color}
      // An Android phone would turn it round once more by itself where the page runs from right to left.
      inverted={direction === 'rtl'}
      style={{height: 44, direction: 'ltr'}}
    />
  )
}
