import {View} from 'react-native'
import {DateField} from '#/components/DateField'
import {schoolToday} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {LabelValueText} from '#/components/LabelValueText'
import {Pressable} from '#/components/Pressable'
import {RowName, useNameInRow, useRowName} from '#/components/rowName'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {CustomFieldInputs} from '#/features/custom-fields/CustomFieldInputs'
import {customFieldDisplayValue} from '#/features/custom-fields/customFieldDisplayValue'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import {editRequestFieldLabel, type StudentEditRequestChange} from '#/features/edit-requests/records'
import {arrowRightIcon} from '#/icons/arrowRightIcon'
import {userIcon} from '#/icons/userIcon'
import {UserAvatar} from '#/school/files/UserAvatar'
import {bloodTypes} from '#/school/students/bloodTypes'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {columns, stacked} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface EditRequestChangeRowProps {
  change: StudentEditRequestChange
  /** The changed field, where it is one of the school's own that still exists. */
  customField: CustomFieldDefinition | undefined
  /** The value that will be written into the record. */
  value: string
  /** Left out once the office has decided. */
  onChange?: ((value: string) => void) | undefined
}

/** One field of the record with its present value and the parent's. */
export function EditRequestChangeRow(row: EditRequestChangeRowProps) {
  const label = editRequestFieldLabel(row.change, useTexts())
  return (
    <SurfaceCard padding={space.large} style={stacked.medium}>
      <Text role="heading" weight="bold">
        {label}
      </Text>
      <RowName name={label}>
        {row.change.field === 'avatar_file_id' ? <Photos {...row} /> : <Values {...row} />}
      </RowName>
    </SurfaceCard>
  )
}

/** Side by side where there is room for both. */
function Values({change: {field, old_value}, customField, value, onChange}: EditRequestChangeRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const isPhone = useScreenSize() === 'phone'
  const known = {field, customField}
  const proposed = t('studentEditReq.proposed')
  return (
    <View
      style={isPhone ? {gap: space.medium} : {flexDirection: 'row', alignItems: 'center', gap: space.large}}
    >
      <Shown {...known} title={t('studentEditReq.current')} value={old_value} />
      {isPhone ? null : (
        <Icon icon={arrowRightIcon} size={20} color={colors.asText(colors.mutedText)} directional />
      )}
      {onChange ? (
        <View style={isPhone ? undefined : half}>
          <Entry {...known} title={proposed} value={value} onChange={onChange} />
        </View>
      ) : (
        <Shown {...known} title={proposed} value={value} />
      )}
    </View>
  )
}

const half = {flexGrow: 1, flexShrink: 1, flexBasis: 0} as const

interface ValueProps {
  title: string
  field: string
  customField: CustomFieldDefinition | undefined
}

function Shown({title, field, customField, value}: ValueProps & {value: string | null}) {
  const {word} = useTexts()
  const isPhone = useScreenSize() === 'phone'
  const text = (known: string) => {
    if (customField) return customFieldDisplayValue({...customField, value: known})
    if (field === 'gender') return word(known)
    if (field === 'date_of_birth') return isolatedText(known.slice(0, 10))
    return field === 'blood_type' ? isolatedText(known) : known
  }
  return (
    <View style={[stacked.tiny, !isPhone && half]}>
      <Text variant="caption" tone="muted">
        {title}
      </Text>
      {value?.trim() ? <Text selectable>{text(value)}</Text> : <Text tone="muted">—</Text>}
    </View>
  )
}

interface EntryProps extends ValueProps {
  value: string
  onChange: (value: string) => void
}

/** For a field with a fixed choice: the texts for the server's words. */
function wordsOf(field: string, t: Texts['t']): {readonly [word: string]: string} | undefined {
  if (field === 'gender') return {MALE: t('Male'), FEMALE: t('Female')}
  if (field !== 'blood_type') return undefined
  return Object.fromEntries(bloodTypes.map(type => [type, isolatedText(type)]))
}

/** Lets the office correct the value, in the way in which it is entered in a student's form. */
function Entry({title, field, customField, value, onChange}: EntryProps) {
  const {t} = useTexts()
  const input = {label: title, hint: t('studentEditReq.clearHint'), onChange}
  if (customField) {
    const fields = [{...customField, name: title}]
    const change = (_: string, text: string) => onChange(text)
    return <CustomFieldInputs fields={fields} values={{[customField.id]: value}} onChange={change} />
  }
  if (field === 'date_of_birth') {
    const [from, to] = ['1950-01-01', schoolToday()]
    return <DateField {...input} {...{from, to}} value={value.slice(0, 10)} onClear={() => onChange('')} />
  }
  const words = wordsOf(field, t)
  // A value that is not among the choices can only be typed.
  if (words && (value === '' || value in words)) {
    const options = Object.entries({...words, '': t('studentEditReq.noValue')})
    return (
      <View style={stacked.tight}>
        <LabelValueText text={title} />
        <SegmentedChoice
          label={title}
          value={value}
          onChange={onChange}
          options={options.map(([word, label]) => ({value: word, label}))}
        />
      </View>
    )
  }
  const lines = field === 'medical_notes' || field === 'address' ? 2 : 1
  return <TextField {...input} lines={lines} value={value} />
}

/** Lets the office choose between the parent's photo and the school's. */
function Photos({change: {old_value, new_value}, value, onChange}: EditRequestChangeRowProps) {
  const {t} = useTexts()
  const field = useRowName()
  const isNew = value === (new_value ?? '')
  const photo = (title: string, fileId: string | null, isChosen: boolean) => (
    <Photo
      title={title}
      fileId={fileId}
      isChosen={isChosen}
      onChoose={onChange && (() => onChange(fileId ?? ''))}
    />
  )
  return (
    <View {...(onChange && {role: 'radiogroup', 'aria-label': field})} style={columns.medium}>
      {photo(t('studentEditReq.current'), old_value, !isNew)}
      {photo(t('studentEditReq.proposed'), new_value, isNew)}
    </View>
  )
}

interface PhotoProps {
  title: string
  fileId: string | null
  isChosen: boolean
  onChoose: (() => void) | undefined
}

function Photo({title, fileId, isChosen, onChoose}: PhotoProps) {
  const colors = useColors()
  const name = useNameInRow(title)
  const isMarked = isChosen && !!onChoose
  const look = {
    ...half,
    alignItems: 'center',
    gap: space.small,
    padding: space.medium,
    borderRadius: corners.medium,
    borderWidth: 2,
    borderColor: isMarked ? colors.asText(colors.brand) : 'transparent',
    backgroundColor: isMarked ? withOpacity(colors.brand, tinted) : colors.track,
  } as const
  const content = (
    <>
      <UserAvatar fileId={fileId} name={undefined} radius={48} fallback={<NoPhoto />} />
      <Text variant="label" weight={isMarked ? 'bold' : 'medium'} tone={isMarked ? 'accent' : 'muted'}>
        {title}
      </Text>
    </>
  )
  if (!onChoose) return <View style={look}>{content}</View>
  return (
    <Pressable role="radio" aria-checked={isChosen} label={name} onPress={onChoose} style={look}>
      {content}
    </Pressable>
  )
}

function NoPhoto() {
  const colors = useColors()
  return (
    <View
      style={{
        width: 96,
        height: 96,
        borderRadius: corners.round,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: colors.surface,
      }}
    >
      <Icon icon={userIcon} size={40} color={colors.asText(colors.mutedText)} />
    </View>
  )
}
