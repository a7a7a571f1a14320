import {View} from 'react-native'
import {IconButton} from '#/components/IconButton'
import {Text} from '#/components/Text'
import {minusCircleIcon} from '#/icons/minusCircleIcon'
import {plusCircleIcon} from '#/icons/plusCircleIcon'
import {useTexts} from '#/shell/texts/useTexts'

interface StepperProps {
  /** The name of the number, for a screen reader; for others it stands beside the figure. */
  label: string
  value: number
  from: number
  to: number
  onChange: (value: number) => void
  isDisabled?: boolean
}

/** A small number that is changed one by one. */
export function Stepper({label, value, from, to, onChange, isDisabled = false}: StepperProps) {
  const {t} = useTexts()
  return (
    <View role="group" aria-label={label} style={{flexDirection: 'row', alignItems: 'center'}}>
      <IconButton
        icon={minusCircleIcon}
        label={t('Set {what} to {value}', {what: label, value: value - 1})}
        isDisabled={isDisabled || value <= from}
        onPress={() => onChange(value - 1)}
      />
      <View aria-live="polite" style={{minWidth: 48}}>
        <Text weight="bold" align="center">
          {value}
        </Text>
      </View>
      <IconButton
        icon={plusCircleIcon}
        label={t('Set {what} to {value}', {what: label, value: value + 1})}
        isDisabled={isDisabled || value >= to}
        onPress={() => onChange(value + 1)}
      />
    </View>
  )
}
