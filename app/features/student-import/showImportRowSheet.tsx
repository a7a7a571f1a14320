/*
 * Shows one row of the import file in a sheet: its issues, then its values, then its notes.
 * `Details` turns the row into pairs of label and value and passes them on without sorting out the
 * empty ones; `Fact` leaves out a line whose value is blank. So a new field needs just one more
 * `Fact`, with null or an empty string for no value. Parents come ready from `importRowParents`,
 * which has already dropped those without a phone.
 */
import type {ReactNode} from 'react'
import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {Text} from '#/components/Text'
import {ImportIssueLine} from '#/features/student-import/ImportIssueLine'
import {ImportRowChip} from '#/features/student-import/ImportRowChip'
import {
  importRowDisplayName,
  importRowParents,
  type StudentImportRowModel,
} from '#/features/student-import/records'
import {relationshipLabel} from '#/school/students/parentRelationship'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import type {PageScope} from '#/state/useHolder'

/** Shows all values of one row. */
export const showImportRowSheet = (page: PageScope, row: StudentImportRowModel): Promise<unknown> =>
  openSheet(page, () => <ImportRowSheet row={row} />)

/**
 * The heading with the row number and the chip stands outside `SheetScroll`, so it stays in place
 * while the rest scrolls. Issues and notes get their part only when there are some, as `Part`
 * would otherwise show a title with nothing under it; the row details are there for each row.
 */
function ImportRowSheet({row}: {row: StudentImportRowModel}) {
  const {t} = useTexts()
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <View style={beside.medium}>
        <Text role="heading" variant="title" grow>
          {t('import.row', {number: row.row_number})}
        </Text>
        <ImportRowChip row={row} />
      </View>
      <SheetScroll contentContainerStyle={stacked.large}>
        {row.issues.length > 0 ? (
          <Part title={t('Issues')}>
            {row.issues.map(issue => (
              <ImportIssueLine key={issue.id} issue={issue} />
            ))}
          </Part>
        ) : null}
        <Part title={t('Row details')}>
          <Details row={row} />
        </Part>
        {row.notes.length > 0 ? (
          <Part title={t('Notes')}>
            {row.notes.map(({id, title, body}) => (
              <Fact key={id} label={title?.trim() || t('Notes')} value={body} />
            ))}
          </Part>
        ) : null}
      </SheetScroll>
    </View>
  )
}

const Part = ({title, children}: {title: string; children: ReactNode}) => (
  <View style={stacked.small}>
    <Text role="heading" variant="label" weight="bold">
      {title}
    </Text>
    {children}
  </View>
)

/**
 * A parent's line is joined from the parts that exist: a name and a primary phone give `name ·
 * phone ★`, while a phone without a name stands alone, as `filter(Boolean)` removes the empty name
 * and with it the separator. A relationship without a label falls back to the general phone label,
 * and a custom field without a name gets a general label too.
 */
function Details({row}: {row: StudentImportRowModel}) {
  const texts = useTexts()
  // `t` takes the fixed keys, `word` one that comes from the row's data, here the gender.
  const {t, word} = texts
  const {mother_first_name, mother_last_name, discount_amount, first_payment_amount} = row
  // 0 counts as no amount, like null: a discount of 0 gives no line.
  const sum = (amount: number | null) => (amount ? formatAmount(amount, texts) : null)
  // Null and an empty string pass through as they are, so that `Fact` can still leave the line
  // out.
  const written = (text: string | null) => text && isolatedText(text)
  return (
    <>
      <Fact label={t('import.field.FULL_NAME')} value={importRowDisplayName(row)} />
      <Fact label={t('import.field.STUDENT_NUMBER')} value={written(row.student_number)} />
      <Fact label={t('import.field.DATE_OF_BIRTH')} value={written(row.date_of_birth)} />
      <Fact label={t('import.field.ENROLLMENT_DATE')} value={written(row.enrollment_date)} />
      <Fact label={t('import.field.GENDER')} value={row.gender && word(row.gender)} />
      <Fact label={t('import.field.NATIONALITY')} value={row.nationality} />
      <Fact label={t('import.field.BLOOD_TYPE')} value={written(row.blood_type)} />
      <Fact label={t('import.field.MEDICAL_NOTES')} value={row.medical_notes} />
      <Fact label={t('import.field.GRADE_NAME')} value={row.grade_name} />
      <Fact label={t('import.field.SECTION_NAME')} value={row.section_name} />
      <Fact label={t('import.field.BUS_NAME')} value={row.bus_name} />
      <Fact label={t('import.field.TRIP_NAME')} value={row.trip_name} />
      <Fact label={t('import.field.ADDRESS')} value={row.address} />
      <Fact label={t('import.field.BUILDING')} value={row.building} />
      <Fact label={t('student.fatherName')} value={row.father_first_name} />
      <Fact
        label={t('student.motherName')}
        value={[mother_first_name, mother_last_name].filter(name => name?.trim()).join(' ')}
      />
      <Fact label={t('import.field.DISCOUNT')} value={sum(discount_amount)} />
      <Fact label={t('import.field.FIRST_PAYMENT')} value={sum(first_payment_amount)} />
      {(row.custom_fields ?? []).map(({field_id, name, value}) => (
        <Fact key={field_id} label={name?.trim() || t('import.field.customGeneric')} value={value} />
      ))}
      {importRowParents(row).map(({phone, name, relationship, isPrimary}) => (
        <Fact
          key={phone}
          label={relationshipLabel(relationship, texts) ?? t('import.field.PARENT_PHONE')}
          value={[name, isolatedText(isPrimary ? `${phone} ★` : phone)].filter(Boolean).join(' · ')}
        />
      ))}
    </>
  )
}

/** Without a value there is no line. */
function Fact({label, value}: {label: string; value: string | null}) {
  // Covers null, an empty string and one of spaces alone, so callers need no check of their own.
  if (!value?.trim()) return null
  return (
    <View style={columns.medium}>
      <View style={{width: 120}}>
        <Text variant="label" weight="regular" tone="muted">
          {label}
        </Text>
      </View>
      <View style={{flex: 1}}>
        <Text variant="label" selectable>
          {value}
        </Text>
      </View>
    </View>
  )
}
