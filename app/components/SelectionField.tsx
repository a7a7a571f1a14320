import {View} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {fieldLook} from '#/components/fieldLook'
import {Icon, type IconShape} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {LabelValueText} from '#/components/LabelValueText'
import {Pressable} from '#/components/Pressable'
import {RowName, useNameInRow} from '#/components/rowName'
import {Spinner} from '#/components/Spinner'
import {useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {useFieldProblem} from '#/components/useFieldProblem'
import {caretDownIcon} from '#/icons/caretDownIcon'
import {xIcon} from '#/icons/xIcon'
import {useFieldState} from '#/platform/field-state'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface SelectionFieldProps {
  /** The choice's name; without it the hint is shown. */
  value: string | undefined
  /** Opens the options. */
  onPress: () => void
  icon: IconShape
  label?: string
  isRequired?: boolean
  hint?: string
  error?: string | undefined
  /** Why no form can be saved with this choice. */
  obstacle?: string | undefined
  /** The options are still on their way. */
  isLoading?: boolean
  isDisabled?: boolean
  /** On a phone the field has half of the width: only the choice's name stands there. */
  isHalf?: boolean
  /** Empties the field; only for fields that may stay empty. */
  onClear?: (() => void) | undefined
}

/** A field that is filled by choosing, not by typing. */
export function SelectionField({
  value,
  onPress,
  icon,
  label,
  isRequired = false,
  hint = '',
  error,
  obstacle,
  isLoading = false,
  isDisabled = false,
  isHalf: sharesRow = false,
  onClear,
}: SelectionFieldProps) {
  const isHalf = useScreenSize() === 'phone' && sharesRow
  const {t} = useTexts()
  const colors = useColors()
  const muted = colors.asText(colors.mutedText)
  const name = useNameInRow([...new Set([label, value || hint])].filter(Boolean).join(', '))
  const {frame, control, ...found} = useFieldProblem<View>({label: label ?? hint, value, obstacle})
  const problem = found.problem ?? error
  const heard = useFieldState(problem !== undefined, isRequired)
  const canClear = !!onClear && !!value && !isDisabled
  return (
    <View ref={frame} style={stacked.tight}>
      {label ? <LabelValueText text={label} isRequired={isRequired} mark={heard.mark} /> : null}
      <View>
        <Pressable
          ref={control}
          label={name}
          {...heard.chosen}
          disabled={isLoading || isDisabled}
          onPress={onPress}
          style={[
            fieldLook(colors, {hasError: problem !== undefined, isDisabled}),
            {
              flexDirection: 'row',
              alignItems: 'center',
              gap: isHalf ? space.tight : space.medium,
              paddingVertical: 11,
              paddingStart: isHalf ? space.medium : 14,
              paddingEnd: canClear ? 44 : isHalf ? space.small : 14,
            },
          ]}
        >
          {isLoading ? (
            <Spinner size={22} color={muted} />
          ) : isHalf && canClear ? null : (
            <Icon icon={icon} size={22} color={colors.asText(colors.brand)} />
          )}
          <Text weight={value ? 'medium' : 'regular'} tone={value ? 'text' : 'muted'} numberOfLines={2} grow>
            {value || hint}
          </Text>
          {canClear || isHalf ? null : <Icon icon={caretDownIcon} size={18} color={muted} />}
        </Pressable>
        {canClear ? (
          <View style={{position: 'absolute', end: 0, top: 4}}>
            <RowName name={label ?? hint}>
              <IconButton icon={xIcon} size={18} label={t('Clear')} onPress={onClear} />
            </RowName>
          </View>
        ) : null}
      </View>
      <FieldProblem text={problem} heard={heard.problem} />
    </View>
  )
}
