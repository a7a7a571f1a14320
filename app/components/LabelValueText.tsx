import {View} from 'react-native'
import {RequiredMark} from '#/components/RequiredMark'
import {Text} from '#/components/Text'
import type {FieldName} from '#/platform/field-name/FieldName'
import type {FieldState} from '#/platform/field-state/FieldState'

interface LabelValueTextProps extends Partial<FieldName['shown']> {
  text: string
  isRequired?: boolean
  /** Ties the mark to its field for a screen reader. */
  mark?: FieldState['mark']
}

/** A field's label, with the mark of fields that must be filled. */
export function LabelValueText({text, isRequired = false, mark, ...named}: LabelValueTextProps) {
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', maxWidth: '100%'}}>
      <View style={{flexShrink: 1}}>
        <Text variant="label" {...named}>
          {text}
        </Text>
      </View>
      {isRequired ? <RequiredMark variant="label" {...mark} /> : null}
    </View>
  )
}
