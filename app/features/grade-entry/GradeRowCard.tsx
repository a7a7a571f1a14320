import type {RefObject} from 'react'
import {type TextInput, View} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {formatDayAndMonthName, parseSchoolTime} from '#/components/format/dates'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {DescriptiveLevelPicker} from '#/features/grade-entry/DescriptiveLevelPicker'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import {scoreProblem, scoreProblemText} from '#/features/grade-entry/marks'
import type {SessionRosterRow} from '#/features/grade-entry/records'
import type {GradeEntryRow} from '#/features/grade-entry/register'
import {ScoreField} from '#/features/grade-entry/ScoreField'
import {repeatIcon} from '#/icons/repeatIcon'
import {useFieldName} from '#/platform/field-name'
import {useFieldState} from '#/platform/field-state'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The score fields on the page, by student. */
export type ScoreFields = RefObject<Map<string, TextInput>>

interface GradeRowCardProps {
  row: GradeEntryRow
  /** Another student of the class has the same name: the card shows the number. */
  isNamesake: boolean
  /** The saved mark as its field shows it; empty without one. */
  saved: string
  max: number | undefined
  /** For a subject that is marked in levels. */
  levels: readonly DescriptiveScaleLevelItem[] | undefined
  fields: ScoreFields
  /** The student with the next field. */
  nextId: string | undefined
  isReadOnly: boolean
}

/** A student, and the field for their mark. */
export function GradeRowCard({
  row,
  isNamesake,
  saved,
  max,
  levels,
  fields,
  nextId,
  isReadOnly,
}: GradeRowCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const number = (isNamesake && row.studentNumber) || undefined
  const spoken = [row.name, number].filter(Boolean).join(', ')
  const name = useFieldName(spoken)
  const marks = useHolder(GradeEntryBloc)
  const entries = useHolder(GradeEntriesCubit)
  const entry = useHolderState(entries, state => state.entries.get(row.id))
  const refusal = useHolderState(entries, state => state.errors.get(row.id))
  const isNotSaved = useHolderState(entries, state => state.unsavedStudentIds.has(row.id))
  const problem = levels || entry === undefined ? undefined : scoreProblem(entry, max)
  const error = problem ? scoreProblemText(problem, row, max) : refusal
  const state = useFieldState(error !== undefined, false)

  // A colleague may have entered a mark meanwhile: it is shown before it is replaced, or deleted by an empty field.
  const recorded = saved !== entry && (levels ? levels.find(({id}) => id === saved)?.label : saved)
  const fate = entry?.trim() === '' ? 'gradeEntry.row.deletes' : 'form.recordedNow'
  const replaced = entry !== undefined && recorded ? t(fate, {value: recorded}) : undefined
  const tone = replaced ? 'warning' : 'muted'

  const enter = (text: string) => {
    if (entry === undefined) marks.lookAgain()
    entries.enter(row, text)
  }
  const goOn = () => {
    const next = nextId && fields.current.get(nextId)
    if (next) next.focus()
    else fields.current.get(row.id)?.blur()
  }
  return (
    <SurfaceCard
      padding={space.medium}
      style={[stacked.small, isNotSaved && {borderWidth: 1.5, borderColor: colors.asText(colors.error)}]}
    >
      <View style={beside.medium}>
        <InitialsAvatar name={row.name} radius={20} />
        <View style={{flex: 1, gap: space.hair}}>
          <Text weight="medium" numberOfLines={2} {...name.shown}>
            {row.name}
          </Text>
          {row.roster ? (
            <Turn
              roster={row.roster}
              number={number}
              mark={saved ? (replaced ?? t('gradeEntry.row.doneHere')) : undefined}
              tone={tone}
            />
          ) : (replaced ?? row.studentNumber) ? (
            <Text variant="caption" tone={tone}>
              {replaced ? [number, replaced].filter(Boolean).join(' · ') : row.studentNumber}
            </Text>
          ) : null}
        </View>
        {levels ? null : (
          <ScoreField
            ref={field => {
              if (field) fields.current.set(row.id, field)
              return () => void fields.current.delete(row.id)
            }}
            heard={{...name.field, ...state.typed}}
            value={entry ?? saved}
            max={max}
            isLast={nextId === undefined}
            hasError={error !== undefined}
            isReadOnly={isReadOnly}
            onChange={enter}
            onSubmit={goOn}
          />
        )}
      </View>
      {levels ? (
        <DescriptiveLevelPicker
          label={spoken}
          levels={levels}
          value={entry ?? saved}
          isReadOnly={isReadOnly}
          onChange={enter}
        />
      ) : null}
      <FieldProblem text={error} heard={state.problem} />
    </SurfaceCard>
  )
}

interface TurnProps {
  roster: SessionRosterRow
  /** Set where another student has the same name. */
  number: string | undefined
  mark: string | undefined
  tone: 'muted' | 'warning'
}

/** How often the student was marked in the series, and the last day. */
function Turn({roster, number, mark, tone}: TurnProps) {
  const {t, language} = useTexts()
  const colors = useColors()
  const {total_marked_count: count, last_marked_on: last} = roster
  const day = last && parseSchoolTime(last)
  const words = [
    number,
    mark ??
      (last
        ? t('gradeEntry.row.lastOn', {date: day ? formatDayAndMonthName(day, language) : last})
        : t('gradeEntry.row.never')),
    roster.in_section ? '' : t('gradeEntry.row.moved'),
  ]
  return (
    <View style={wrapped.tight}>
      <StatusChip
        isDense
        icon={repeatIcon}
        label={t('gradeEntry.row.timesInTerm', {count})}
        color={count > 0 ? colors.brand : colors.mutedText}
      />
      <Text variant="caption" tone={tone}>
        {words.filter(Boolean).join(' · ')}
      </Text>
    </View>
  )
}
