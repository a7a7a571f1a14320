/*
 * Edits when and where the event happens, in a section whose title and folding follow from the
 * post type. The time fields and lesson pills need a chosen day, and clearing the day clears both
 * times with it, so that no hidden time stays behind. A lesson pill fills in both times and, where
 * the place is blank, the room. Values are read from the composer's draft and written back to it,
 * while the lessons and assessment kinds come from its lookups.
 */
import {View} from 'react-native'
import {DateField} from '#/components/DateField'
import {FilterPill} from '#/components/FilterPill'
import {FoldingSection} from '#/components/FoldingSection'
import {addDays, dayOfWeekLabel, formatIsoDate} from '#/components/format/dates'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {SelectionField} from '#/components/SelectionField'
import {SwitchRow} from '#/components/SwitchRow'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import type {SlotSuggestion} from '#/features/announcement-composer/buildSlotSuggestions'
import {canBeInEvents} from '#/features/announcement-composer/composerRules'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {clockIcon} from '#/icons/clockIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {onSchoolClock} from '#/session/schoolClock'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked, wrapped} from '#/shell/theme/layouts'
import {usePage} from '#/state/useHolder'

/** The day, time and place of an event. */
export function DatePlaceCard() {
  const {t} = useTexts()
  const {composer, draft, lookups} = useComposer()
  const {postType, eventDate, startTime, endTime, place} = draft
  // Undefined until the categories are loaded and the draft names one of them; the title then
  // falls back to the plain assessment one.
  const isSelectedKindExam = lookups.assessmentCategories.find(
    ({id}) => id === draft.assessmentCategoryId,
  )?.is_exam
  // The days on offer run from 365 before this one to 730 after it.
  const today = onSchoolClock()
  // `isAlwaysOpen` may pass `false` for the exam kind: that flag only chooses between two
  // assessment titles, neither of them generic. The section can thus be folded only for types with
  // the generic title.
  return (
    <FoldingSection
      icon={calendarBlankIcon}
      title={t(datePlaceSectionTitle(postType, isSelectedKindExam ?? false))}
      summary={[eventDate, place].filter(Boolean).join(' · ')}
      isAlwaysOpen={datePlaceSectionTitle(postType, false) !== 'post.datePlace.generic'}
    >
      <DateField
        label={t('post.date')}
        isRequired={postType === 'ASSESSMENT'}
        hint={t('post.date.none')}
        value={eventDate}
        from={formatIsoDate(addDays(today, -365))}
        to={formatIsoDate(addDays(today, 730))}
        onChange={day => composer.set({eventDate: day})}
        onClear={() => composer.set({eventDate: undefined, startTime: undefined, endTime: undefined})}
      />
      {eventDate ? (
        <>
          <View style={columns.medium}>
            <TimeField
              label={t('ann.schedule.from')}
              value={startTime}
              onChange={time => composer.set({startTime: time})}
            />
            <TimeField
              label={t('ann.schedule.to')}
              value={endTime}
              onChange={time => composer.set({endTime: time})}
            />
          </View>
          <SlotSuggestionChips />
        </>
      ) : null}
      <TextField
        label={t('ann.schedule.place')}
        hint={t('ann.schedule.noPlace')}
        icon={mapPinIcon}
        value={place}
        onChange={text => composer.set({place: text})}
      />
      {canBeInEvents(postType) ? (
        <SwitchRow
          title={t('post.events.toggle')}
          value={draft.inEvents}
          onChange={inEvents => composer.set({inEvents})}
        />
      ) : null}
    </FoldingSection>
  )
}

/**
 * An assessment of an exam kind shares the exam title: `ASSESSMENT` with `true` gives
 * `post.datePlace.exam`, with `false` `post.datePlace.assessment`. The result also decides whether
 * the section folds, so a new type that reaches the last line becomes foldable unless
 * `canBeInEvents` accepts it.
 */
function datePlaceSectionTitle(type: string, isExamKind: boolean): TextKey {
  if (type === 'EXAM' || (type === 'ASSESSMENT' && isExamKind)) return 'post.datePlace.exam'
  if (type === 'ASSESSMENT') return 'post.datePlace.assessment'
  if (type === 'HOMEWORK' || type === 'PROJECT') return 'post.datePlace.submission'
  if (type === 'REMINDER') return 'post.datePlace.reminder'
  return canBeInEvents(type) ? 'post.datePlace.event' : 'post.datePlace.generic'
}

interface TimeFieldProps {
  label: string
  /** As `09:05`. */
  value: string | undefined
  onChange: (time: string | undefined) => void
}

/**
 * In minutes since midnight: 480, or 08:00, where the picker starts for a field without a time.
 */
const usualStart = 8 * 60

function TimeField({label, value, onChange}: TimeFieldProps) {
  const page = usePage()
  // The picker counts in minutes of the day while the draft holds text: `09:05` splits into 9 and
  // 5 and opens the picker at 9 * 60 + 5 = 545.
  const pick = async () => {
    const [hour, minute] = (value ?? '').split(':').map(Number)
    // A missing value has no minute to parse, so the start is chosen by `value` itself and not by
    // the parsed numbers.
    const picked = await showAppTimePicker(page, value ? hour! * 60 + minute! : usualStart)
    // Compared with undefined because midnight is 0, which a plain truth test would drop.
    if (picked !== undefined) onChange(formatMinutesOfDay(picked))
  }
  return (
    <View style={{flex: 1}}>
      <SelectionField
        label={label}
        icon={clockIcon}
        value={value}
        onPress={pick}
        onClear={() => onChange(undefined)}
      />
    </View>
  )
}

/** The subject's lessons in the section: a tap takes over the time and room of one. */
function SlotSuggestionChips() {
  const texts = useTexts()
  const {composer, draft, lookups} = useComposer()
  const {slotSuggestions: lessons} = lookups
  // Lessons are looked up only for a draft with exactly one subject and one section. With none,
  // the label goes away too.
  if (lessons.length === 0) return null
  const applySlotSuggestion = ({start, end, place = ''}: SlotSuggestion) =>
    composer.edit(before => ({
      ...before,
      startTime: start,
      endTime: end,
      place: before.place.trim() ? before.place : place,
    }))
  // A pill is selected when both its times match the draft, so two lessons at the same hours on
  // different days light up together. A tap leaves the chosen day as it is.
  return (
    <View style={stacked.small}>
      <Text variant="label" tone="muted">
        {texts.t('ann.schedule.slotSuggestions')}
      </Text>
      <View style={wrapped.small}>
        {lessons.map(lesson => (
          <FilterPill
            key={lesson.id}
            icon={clockIcon}
            label={`${lesson.day === undefined ? lesson.dayName : dayOfWeekLabel(lesson.day, texts)} · ${lesson.startText}`}
            isSelected={lesson.start === draft.startTime && lesson.end === draft.endTime}
            onPress={() => applySlotSuggestion(lesson)}
          />
        ))}
      </View>
    </View>
  )
}
