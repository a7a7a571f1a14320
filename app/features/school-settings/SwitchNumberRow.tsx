import {View} from 'react-native'
import {NumberField} from '#/components/NumberField'
import {SwitchRow, type SwitchRowProps} from '#/components/SwitchRow'
import {FieldUnit} from '#/features/school-settings/FieldUnit'
import {stacked} from '#/shell/theme/layouts'

interface SwitchNumberRowProps extends Omit<SwitchRowProps, 'detail'> {
  /** The field's text. It stays while the switch is off. */
  number: string
  onNumberChange: (number: string) => void
  unit: string
  /** The field's label; the title unless given. */
  fieldLabel?: string
  hasFraction?: boolean
}

/** A limit with a switch: its number can be entered while that is on. */
export function SwitchNumberRow({
  number,
  onNumberChange,
  unit,
  fieldLabel,
  hasFraction = false,
  ...row
}: SwitchNumberRowProps) {
  return (
    <View style={stacked.small}>
      <SwitchRow {...row} />
      {row.value ? (
        <View style={{paddingStart: 34}}>
          <NumberField
            label={fieldLabel ?? row.title}
            value={number}
            onChange={onNumberChange}
            hasFraction={hasFraction}
            isDisabled={row.isDisabled ?? false}
            trailing={<FieldUnit text={unit} />}
          />
        </View>
      ) : null}
    </View>
  )
}
