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
import {genderFemaleIcon} from '#/icons/genderFemaleIcon'
import {genderMaleIcon} from '#/icons/genderMaleIcon'
import {textboxIcon} from '#/icons/textboxIcon'
import {userCircleIcon} from '#/icons/userCircleIcon'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolder, useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

type TextRow = readonly [name: TextName, label: TextKey, lines?: number]

/** The text fields of each section, which also sum it up while it is closed, and open it when one is wrong. */
const personalTexts: readonly TextRow[] = [
  ['nationality', 'Nationality'],
  ['address', 'Address', 2],
  ['building', 'Building or campus name'],
  ['custom_id', 'Custom ID'],
]
const healthTexts: readonly TextRow[] = [
  ['blood_type', 'Blood Type'],
  ['medical_notes', 'Medical Notes', 3],
]

const namesOf = (rows: readonly TextRow[]) => rows.map(([name]) => name)

function TextRows({rows}: {rows: readonly TextRow[]}) {
  const {t} = useTexts()
  return rows.map(([name, label, lines]) => (
    <UserFormTextField key={name} name={name} label={t(label)} {...(lines && {lines})} />
  ))
}

export function PersonalSection() {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  const genders = {MALE: t('Male'), FEMALE: t('Female')} as const
  const names = ['date_of_birth', ...namesOf(personalTexts)] as const
  return (
    <FoldingSection
      icon={userCircleIcon}
      title={t('Personal Information')}
      summary={useSummary(names) ?? t('Date of Birth')}
      reasonToOpen={useErrorsAt(...names)}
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
      <View style={stacked.tight}>
        <LabelValueText text={t('Gender')} />
        <SegmentedChoice
          label={t('Gender')}
          options={[
            {value: 'MALE', label: genders.MALE, icon: genderMaleIcon},
            {value: 'FEMALE', label: genders.FEMALE, icon: genderFemaleIcon},
          ]}
          value={form.gender as 'MALE' | 'FEMALE'}
          onChange={gender => change({gender})}
        />
      </View>
      <TextRows rows={personalTexts} />
    </FoldingSection>
  )
}

export function HealthSection() {
  const texts = useTexts()
  const {t} = texts
  const names = namesOf(healthTexts)
  return (
    <FoldingSection
      icon={firstAidKitIcon}
      title={t('form.health')}
      summary={
        useSummary(names) ??
        listText(
          healthTexts.map(([, label]) => t(label)),
          texts,
        )
      }
      reasonToOpen={useErrorsAt(...names)}
    >
      <TextRows rows={healthTexts} />
    </FoldingSection>
  )
}

/** The school's own fields; without any there is no such section. */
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

/** The entered texts of these fields, in one line; undefined without any. */
function useSummary(fields: readonly TextName[]): string | undefined {
  const {form} = useUserForm()
  const entered = fields.map(field => form[field].trim()).filter(Boolean)
  // "B+" keeps its plus sign behind it in Arabic too.
  const isArabic = (text: string) => /[\u0600-\u06FF]/.test(text)
  return entered.map(text => (isArabic(text) ? text : isolatedText(text))).join(' · ') || undefined
}
