import {useRef} from 'react'
import {View} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {openMenu} from '#/components/floating/openMenu'
import {LabelValueText} from '#/components/LabelValueText'
import {Pressable} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {SelectionField} from '#/components/SelectionField'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {
  type ParentRelationship,
  parentRelationships,
  type RelationshipChoice,
  takenParentRelationships,
} from '#/school/students/parentRelationship'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {columns, stacked} from '#/shell/theme/layouts'
import {corners, faded, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface ChoiceFieldProps {
  value: RelationshipChoice
  onChange: (choice: RelationshipChoice) => void
  /** The student's other parents and contacts, with their relationships. */
  others?: readonly {readonly relationship?: string | null | undefined}[]
  /** "Relationship" unless told otherwise. */
  label?: string
  error?: string | undefined
  /** Takes one line, and opens a menu. */
  isDropdown?: boolean
  /** The menu also offers to leave it open. */
  mayBeNone?: boolean
}

/** A person's relationship to a student: one of the usual words, or one that is typed. */
export function ChoiceField({
  value: choice,
  onChange,
  others = [],
  label,
  error,
  isDropdown = false,
  mayBeNone = false,
}: ChoiceFieldProps) {
  const {t} = useTexts()
  const name = label ?? t('Relationship')
  const {relationship: value, otherText} = choice
  const choose = (relationship: ParentRelationship | undefined) => onChange({...choice, relationship})
  const taken = takenParentRelationships(others.map(({relationship}) => relationship))
  const options = parentRelationships.map(option => ({
    option,
    label: t(option),
    // The present father can stay the father.
    isTaken: option !== value && taken.has(option),
  }))
  return (
    <View style={stacked.small}>
      {isDropdown ? (
        <Dropdown {...{name, value, options, error, mayBeNone}} onChange={choose} />
      ) : (
        <Chips name={name} value={value} options={options} onChange={choose} />
      )}
      {value === 'Other' ? (
        <TextField
          hint={t('parentRel.otherHint')}
          icon={pencilSimpleIcon}
          value={otherText}
          onChange={text => onChange({...choice, otherText: text})}
          enterKeyHint="next"
        />
      ) : null}
      <FieldProblem text={isDropdown ? undefined : error} />
    </View>
  )
}

interface OptionsProps {
  name: string
  value: ParentRelationship | undefined
  options: readonly {readonly option: ParentRelationship; readonly label: string; readonly isTaken: boolean}[]
  onChange: (relationship: ParentRelationship | undefined) => void
}

function Chips({name, value, options, onChange}: OptionsProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={stacked.small}>
      <LabelValueText isRequired text={name} />
      <View role="radiogroup" aria-label={useNameInRow(name)} style={[columns.small, {flexWrap: 'wrap'}]}>
        {options.map(({option, label, isTaken}) => {
          const isChosen = option === value
          return (
            <Pressable
              key={option}
              role="radio"
              aria-checked={isChosen}
              disabled={isTaken}
              onPress={() => onChange(option)}
              style={{
                flexGrow: 1,
                minWidth: 48,
                minHeight: 48,
                alignItems: 'center',
                justifyContent: 'center',
                paddingVertical: space.tight,
                paddingHorizontal: 3,
                borderRadius: corners.medium,
                borderWidth: 2,
                borderColor: isChosen ? colors.asText(colors.brand) : 'transparent',
                backgroundColor: isChosen ? withOpacity(colors.brand, tinted) : colors.track,
              }}
            >
              {/* The reason below stays readable. */}
              <View style={{opacity: isTaken ? faded : 1}}>
                <Text
                  variant="label"
                  weight={isChosen ? 'bold' : 'medium'}
                  tone={isChosen ? 'accent' : 'muted'}
                  align="center"
                  numberOfLines={1}
                >
                  {label}
                </Text>
              </View>
              {isTaken ? (
                <Text size={11} tone="muted" align="center" numberOfLines={1}>
                  {t('parentRel.taken')}
                </Text>
              ) : null}
            </Pressable>
          )
        })}
      </View>
    </View>
  )
}

interface DropdownProps extends OptionsProps {
  error: string | undefined
  mayBeNone: boolean
}

function Dropdown({name, value, options, error, mayBeNone, onChange}: DropdownProps) {
  const {t} = useTexts()
  const page = usePage()
  const place = useRef<View>(null)
  const none = {icon: prohibitIcon, label: t('parentRel.none'), onPress: () => onChange(undefined)}
  const open = () =>
    openMenu(
      page,
      place,
      [
        ...(mayBeNone ? [none] : []),
        ...options.map(({option, label, isTaken}) => ({
          icon: usersThreeIcon,
          label: isTaken ? `${label} · ${t('parentRel.taken')}` : label,
          isDisabled: isTaken,
          onPress: () => onChange(option),
        })),
      ],
      name,
    )
  return (
    <View ref={place}>
      <SelectionField
        isRequired={!mayBeNone}
        label={name}
        hint={mayBeNone ? none.label : t('parentRel.required')}
        icon={usersThreeIcon}
        value={value && t(value)}
        error={error}
        onPress={open}
      />
    </View>
  )
}
