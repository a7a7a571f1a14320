import NativeSlider from '@react-native-community/slider'
import {I18nManager, Platform} from 'react-native'
import type {SliderProps} from '#/platform/slider/SliderProps'

/** An iPhone turns sliders round by its own language, an Android phone by that of the page. */
const isTurned = Platform.OS === 'ios' && I18nManager.isRTL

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
      inverted={(direction === 'rtl') !== isTurned}
      style={{height: 44, direction: 'ltr'}}
    />
  )
}
