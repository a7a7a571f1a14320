import type {RefObject} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {DateField} from '#/components/DateField'
import {isolatedText} from '#/components/format/isolatedText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {useToday} from '#/components/format/useNow'
import {IconButton} from '#/components/IconButton'
import {NumberField} from '#/components/NumberField'
import {RowName} from '#/components/rowName'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {plusIcon} from '#/icons/plusIcon'
import {trashIcon} from '#/icons/trashIcon'
import {useLastEntry} from '#/platform/page-focus'
import {
  type InstallmentDraftRow,
  percentOfTarget,
  sumOfRows,
  withNewRow,
} from '#/school/finance/installmentRows'
import {isSameAmount} from '#/school/finance/money'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface InstallmentScheduleEditorProps {
  rows: readonly InstallmentDraftRow[]
  /** The sum of all installments. */
  target: number
  onChange: (rows: readonly InstallmentDraftRow[]) => void
}

/** Splits an amount into parts with days of their own. */
export function InstallmentScheduleEditor({rows, target, onChange}: InstallmentScheduleEditorProps) {
  const {t} = useTexts()
  const sum = sumOfRows(rows)
  const last = useLastEntry(rows.length)
  return (
    <View style={stacked.small}>
      {rows.map((row, index) => (
        <RowName key={row.key} name={t('installment.number', {n: index + 1})}>
          <InstallmentRow
            row={row}
            title={t('installment.number', {n: index + 1})}
            fields={index === rows.length - 1 ? last : undefined}
            target={target}
            onChange={more => onChange(rows.map(one => (one === row ? {...row, ...more} : one)))}
            onDelete={() => onChange(rows.filter(one => one !== row))}
          />
        </RowName>
      ))}
      <Button
        isWide
        look="plain"
        icon={plusIcon}
        label={t('Add an installment')}
        onPress={() => onChange(withNewRow(rows))}
      />
      {rows.length > 0 ? (
        <Text weight="medium" tone={isSameAmount(sum, target) ? 'success' : 'error'}>
          {t('Total: {sum} of {target}', {sum, target})}
        </Text>
      ) : null}
    </View>
  )
}

interface InstallmentRowProps {
  row: InstallmentDraftRow
  title: string
  fields: RefObject<View | null> | undefined
  target: number
  onChange: (change: Partial<InstallmentDraftRow>) => void
  onDelete: () => void
}

function InstallmentRow({row, title, fields, target, onChange, onDelete}: InstallmentRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const thisYear = Number(useToday().slice(0, 4))
  const amount = parseDecimalInput(row.amount)
  const share = percentOfTarget(amount, target)
  return (
    <View
      style={{
        gap: space.medium,
        padding: space.medium,
        borderRadius: corners.large,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <View style={{flexDirection: 'row', alignItems: 'center'}}>
        <Text weight="bold" tone="accent" grow>
          {share ? `${title} · ${isolatedText(share)}` : title}
        </Text>
        <IconButton movesAway icon={trashIcon} size={20} label={t('Delete')} onPress={onDelete} />
      </View>
      <View ref={fields} style={[columns.medium, {flexWrap: 'wrap'}]}>
        <DateField
          isHalf
          isRequired
          obstacle={row.dueDate ? undefined : t('Set a due date for every installment')}
          label={t('installment.date')}
          value={row.dueDate}
          from={`${thisYear - 1}-01-01`}
          to={`${thisYear + 3}-01-01`}
          onChange={dueDate => onChange({dueDate})}
        />
        <View style={{flexGrow: 1, flexBasis: 120}}>
          <NumberField
            isSum
            isRequired
            obstacle={amount ? undefined : t('Enter an amount greater than zero for every installment')}
            enterKeyHint="next"
            label={t('Amount')}
            value={row.amount}
            onChange={amount => onChange({amount})}
          />
        </View>
      </View>
      <TextField
        enterKeyHint="next"
        label={`${t('Notes')} (${t('Optional')})`}
        value={row.note}
        onChange={note => onChange({note})}
      />
    </View>
  )
}
