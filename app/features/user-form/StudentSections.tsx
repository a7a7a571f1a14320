import {View} from 'react-native'
import {DateField} from '#/components/DateField'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FoldingSection} from '#/components/FoldingSection'
import {schoolToday} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {CustomFieldInputs} from '#/features/custom-fields/CustomFieldInputs'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import {ownField, ownFieldsOf} from '#/features/user-form/UserFormState'
import {type TextName, UserFormTextField} from '#/features/user-form/UserFormTextField'
import {useErrorsAt, useUserForm} from '#/features/user-form/useUserForm'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {textboxIcon} from '#/icons/textboxIcon'
import {userCircleIcon} from '#/icons/userCircleIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

const personalTexts: readonly TextName[] = [
  'date_of_birth',
  'nationality',
  'address',
  'building',
  'custom_id',
]

export function PersonalSection() {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  const genders = {MALE: t('Male'), FEMALE: t('Female')} as const
  return (
    <FoldingSection
      icon={userCircleIcon}
      title={t('Personal Information')}
      summary={useSummary(personalTexts) ?? t('Date of Birth')}
      reasonToOpen={useErrorsAt(...personalTexts)}
    >
      <DateField
        label={t('Date of Birth')}
        hint={t('Select Date')}
        value={form.date_of_birth}
        from="1950-01-01"
        to={schoolToday()}
        onChange={day => change({date_of_birth: day})}
        onClear={() => change({date_of_birth: ''})}
      />
      <View style={{gap: 6}}>
        <LabelValueText text={t('Gender')} />
        <SegmentedChoice
          label={t('Gender')}
          options={[
            {value: 'MALE', label: genders.MALE},
            {value: 'FEMALE', label: genders.FEMALE},
          ]}
          value={form.gender as 'MALE' | 'FEMALE'}
          onChange={gender => change({gender})}
        />
      </View>
      <UserFormTextField name="nationality" label={t('Nationality')} />
      <UserFormTextField name="address" label={t('Address')} lines={2} />
      <UserFormTextField name="building" label={t('Building or campus name')} />
      <UserFormTextField name="custom_id" label={t('Custom ID')} />
    </FoldingSection>
  )
}

export function HealthSection() {
  const texts = useTexts()
  const {t} = texts
  const fields = ['blood_type', 'medical_notes'] as const
  return (
    <FoldingSection
      icon={firstAidKitIcon}
      title={t('form.health')}
      summary={useSummary(fields) ?? listText([t('Blood Type'), t('Medical Notes')], texts)}
      reasonToOpen={useErrorsAt(...fields)}
    >
      <UserFormTextField name="blood_type" label={t('Blood Type')} />
      <UserFormTextField name="medical_notes" label={t('Medical Notes')} lines={3} />
    </FoldingSection>
  )
}

/** What the school asks of its students beside; a school that asks nothing has no such section. */
export function CustomFieldsSection() {
  const texts = useTexts()
  const {t} = texts
  const {form, change} = useUserForm()
  const choices = useHolder(StudentFormCubit)
  const {customFields} = useHolderState(choices)
  const {status, error, reload} = useLoads(choices, 'customFields')
  const reasonToOpen = useErrorsAt('custom_fields')
  if (customFields.length === 0) {
    return status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null
  }
  return (
    <FoldingSection
      icon={textboxIcon}
      title={t('customFields.section')}
      summary={listText(
        customFields.map(({name}) => name),
        texts,
      )}
      reasonToOpen={reasonToOpen}
    >
      <CustomFieldInputs
        fields={customFields}
        values={Object.fromEntries(ownFieldsOf(form))}
        onChange={(fieldId, value) => change({[ownField(fieldId)]: value})}
      />
    </FoldingSection>
  )
}

/** What has been entered at these fields, in one line; undefined when nothing has. */
function useSummary(fields: readonly TextName[]): string | undefined {
  const {form} = useUserForm()
  const entered = fields.map(field => form[field].trim()).filter(Boolean)
  // "B+" keeps its plus sign behind it in Arabic too.
  const isArabic = (text: string) => /[\u0600-\u06FF]/.test(text)
  return entered.map(text => (isArabic(text) ? text : isolatedText(text))).join(' · ') || undefined
}
