/*
 * Shows one column of an import file with its first values, and lets the user say which field it
 * fills. The card holds no state: the choice is read from `mapping`, and each change goes out
 * through `onChange` as a new mapping made by `withTarget` or `withChoice`. Some fields need more
 * than a target, and `Details` asks for that below the field.
 */
import {View} from 'react-native'
import {isolatedName} from '#/components/format/isolatedText'
import {RowName} from '#/components/rowName'
import {SelectionField} from '#/components/SelectionField'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {
  type ColumnChoice,
  type ImportMapping,
  type ImportTarget,
  withChoice,
  withTarget,
} from '#/features/student-import/importMapping'
import {showImportTargetSheet} from '#/features/student-import/showImportTargetSheet'
import type {OfferedTarget} from '#/features/student-import/useImportTargets'
import {tagIcon} from '#/icons/tagIcon'
import {warningIcon} from '#/icons/warningIcon'
import {ChoiceField} from '#/school/students/ChoiceField'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface ImportColumnCardProps {
  /**
   * Counts from 0 and is the key into `mapping.columns`; the name shown counts from 1.
   */
  index: number
  /** The column's first values. */
  values: readonly string[]
  targets: readonly OfferedTarget[]
  mapping: ImportMapping
  onChange: (mapping: ImportMapping) => void
}

/** One column of the file, and its field. */
export function ImportColumnCard({index, values, targets, mapping, onChange}: ImportColumnCardProps) {
  const {t} = useTexts()
  const page = usePage()
  const name = t('import.column', {number: index + 1})
  // Undefined for a column without a field: the selection then shows its "Ignore" hint, and no
  // details appear.
  const choice = mapping.columns[index]
  const pick = (target: ImportTarget | undefined) => onChange(withTarget(mapping, index, target))
  // The sheet is titled with the column's own header if the file has one and it isn't blank,
  // otherwise with the numbered name.
  const choose = () =>
    showImportTargetSheet(page, {
      title: (mapping.skipsHeader && values[0]?.trim()) || name,
      ...{index, targets, mapping},
      onPick: pick,
    })
  return (
    <SurfaceCard padding={space.large} style={stacked.medium}>
      <ColumnValues name={name} values={values} hasHeader={mapping.skipsHeader} />
      <RowName name={name}>
        <SelectionField
          label={t('import.fieldLabel')}
          icon={tagIcon}
          hint={t('Ignore')}
          value={targets.find(({target}) => target === choice?.target)?.label}
          onPress={() => void choose()}
        />
        {choice ? (
          <Details
            choice={choice}
            others={otherColumns(mapping, index)}
            onChange={more => onChange(withChoice(mapping, index, more))}
          />
        ) : null}
      </RowName>
    </SurfaceCard>
  )
}

function ColumnValues({
  name,
  values,
  hasHeader,
}: {
  name: string
  values: readonly string[]
  hasHeader: boolean
}) {
  const {t} = useTexts()
  // A blank value becomes a dash and is not dropped, so the header stays at place 0.
  const shown = values.map(value => value.trim() || '—')
  // With a header, the values "Name", "Ada" and a blank give the heading "Name" and the examples
  // "Ada · —".
  const examples = hasHeader ? shown.slice(1) : shown
  return (
    <View style={stacked.hair}>
      <Text variant="caption" tone="muted">
        {hasHeader ? `${name} · ${t('Header')}` : name}
      </Text>
      {hasHeader ? (
        <Text role="heading" weight="bold" numberOfLines={2}>
          {shown[0]}
        </Text>
      ) : null}
      <Text variant="label" weight="regular" tone="muted" numberOfLines={2}>
        {examples.map(isolatedName).join(' · ')}
      </Text>
    </View>
  )
}

interface DetailsProps {
  choice: ColumnChoice
  /** The choices for the other columns. */
  others: readonly ColumnChoice[]
  /**
   * Gets only the changed fields, not the whole choice.
   */
  onChange: (more: Partial<ColumnChoice>) => void
}

/** For a phone whose parent, for a note its title, and for a grade its section. */
function Details({choice, others, onChange}: DetailsProps) {
  const {t} = useTexts()
  const colors = useColors()
  // The notice goes away as soon as any other column is set to the section; the grade then needs
  // no details.
  if (choice.target === 'GRADE_NAME' && !others.some(({target}) => target === 'SECTION_NAME'))
    return <TintedNoticeRow icon={warningIcon} color={colors.amber} text={t('import.noSections')} />
  if (choice.target === 'NOTE') {
    return (
      <TextField
        label={t('Note title')}
        isRequired
        value={choice.noteTitle}
        onChange={noteTitle => onChange({noteTitle})}
        enterKeyHint="next"
      />
    )
  }
  // The remaining fields need nothing beyond their target.
  if (choice.target !== 'PARENT_PHONE') return null
  // Only the relationship and its free text are passed on, so the column's target stays out of the
  // change. `others` gives the field the choices already made for the other columns.
  return (
    <ChoiceField
      isDropdown
      mayBeNone
      value={choice}
      onChange={({relationship, otherText}) => onChange({relationship, otherText})}
      others={others}
    />
  )
}

/**
 * Object keys are strings, hence the `Number` before comparing. With choices for columns 0 and 2
 * and index 2, only that of column 0 is left.
 */
const otherColumns = ({columns}: ImportMapping, index: number) =>
  Object.entries(columns).flatMap(([place, choice]) => (Number(place) === index ? [] : choice))
