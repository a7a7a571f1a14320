import {memo, useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'
import {GradeRowCard, type ScoreFields} from '#/features/grade-entry/GradeRowCard'
import {type GradeEntryRow, type Register, savedText} from '#/features/grade-entry/register'
import {usersIcon} from '#/icons/usersIcon'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import {sharedNames} from '#/school/students/sharedNames'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {useHolder, useHolderState} from '#/state/useHolder'

interface GradeRowsProps {
  register: Register
  levels: readonly DescriptiveScaleLevelItem[]
  /** For a series in turns: how many students are marked each time. */
  turnSize: number | undefined
  fields: ScoreFields
  isReadOnly: boolean
}

type GradeEntryTurnFilter = 'turn' | 'all' | 'ungraded'

/** The students, one below the other; for a series, those that the filter lets through. */
export const GradeRows = memo(function GradeRows({
  register,
  levels,
  turnSize,
  fields,
  isReadOnly,
}: GradeRowsProps) {
  const {rows, saved, max, isDescriptive, markedAs} = register
  const errors = useHolderState(useHolder(GradeEntriesCubit), state => state.errors)
  const [filter, setFilter] = useState<GradeEntryTurnFilter>(turnSize === undefined ? 'all' : 'turn')
  const isWanted = ({id, roster}: GradeEntryRow) =>
    filter === 'all' || (filter === 'turn' ? roster?.in_turn : !saved.has(id))
  // A mark with an error is shown under every filter.
  const shared = sharedNames(rows)
  const listed = rows.filter(row => isWanted(row) || errors.has(row.id))
  return (
    <View style={stacked.small}>
      {typeof markedAs === 'string' ? null : (
        <TurnFilterPills {...{register, turnSize, filter}} onChange={setFilter} />
      )}
      {listed.length === 0 ? <NobodyLeft filter={filter} /> : null}
      {listed.map((row, index) => (
        <GradeRowCard
          key={row.id}
          row={row}
          isNamesake={shared.has(row.name)}
          saved={savedText(register, row.id)}
          max={max}
          levels={isDescriptive ? levels : undefined}
          fields={fields}
          nextId={listed[index + 1]?.id}
          isReadOnly={isReadOnly}
        />
      ))}
    </View>
  )
})

interface TurnFilterPillsProps {
  register: Register
  turnSize: number | undefined
  filter: GradeEntryTurnFilter
  onChange: (filter: GradeEntryTurnFilter) => void
}

function TurnFilterPills({register: {rows, saved}, turnSize, filter, onChange}: TurnFilterPillsProps) {
  const {t} = useTexts()
  const ungraded = rows.filter(({id}) => !saved.has(id)).length
  const pills: readonly (readonly [GradeEntryTurnFilter, string, number | undefined])[] = [
    ['turn', t('gradeEntry.turn.today'), turnSize],
    ['all', t('gradeEntry.turn.all'), rows.length],
    ['ungraded', t('gradeEntry.turn.ungraded'), ungraded],
  ]
  return (
    <View style={wrapped.small}>
      {pills.map(([value, label, count]) =>
        count === undefined ? null : (
          <FilterPill
            key={value}
            label={`${label} (${count})`}
            isSelected={filter === value}
            onPress={() => onChange(value)}
          />
        ),
      )}
    </View>
  )
}

function NobodyLeft({filter}: {filter: GradeEntryTurnFilter}) {
  const {t} = useTexts()
  const message = t(filter === 'ungraded' ? 'gradeEntry.turn.allMarked' : 'No students in this section')
  return <EmptyListView icon={usersIcon} message={message} />
}
