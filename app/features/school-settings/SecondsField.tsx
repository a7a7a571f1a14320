import {View} from 'react-native'
import {NumberField} from '#/components/NumberField'
import {Text} from '#/components/Text'
import {FieldUnit} from '#/features/school-settings/FieldUnit'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

interface SecondsFieldProps {
  label: string
  help: string
  value: string
  onChange: (seconds: string) => void
  isDisabled?: boolean
}

/** A field for seconds, with its explanation. */
export function SecondsField({help, ...field}: SecondsFieldProps) {
  const {t} = useTexts()
  return (
    <View style={{gap: space.tiny, paddingStart: 34}}>
      <NumberField {...field} trailing={<FieldUnit text={t('unit.second')} />} />
      <Text variant="caption" tone="muted">
        {help}
      </Text>
    </View>
  )
}
