import {FormScreen} from '#/components/FormScreen'
import {useFeedback} from '#/components/floating/useFeedback'
import {SectionHeader} from '#/components/SectionHeader'
import {TextField} from '#/components/TextField'
import type {SlotFormExtra} from '#/features/timetable/routes'
import {SlotTeachingFields} from '#/features/timetable/SlotTeachingFields'
import {SlotTimeFields} from '#/features/timetable/SlotTimeFields'
import {useSlotForm} from '#/features/timetable/useSlotForm'
import {doorIcon} from '#/icons/doorIcon'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder} from '#/state/useHolder'

/** Adds a lesson to a section's week, or several in a row; or changes one. */
export function ScheduleSlotForm({extra}: ScreenProps<SlotFormExtra>) {
  const {t} = useTexts()
  const form = useSlotForm(extra)
  const {draft, change} = form
  const {slot, sectionName} = extra
  useFeedback(useHolder(TimetableBloc))
  return (
    <FormScreen
      form={form.frame}
      title={t(slot ? 'Edit Schedule Slot' : 'Add Schedule Slot')}
      subtitle={sectionName}
      isReady={form.isReady}
      onSave={form.save}
      secondSave={slot ? undefined : {label: t('slotForm.saveAndNext'), onSave: form.saveAndNext}}
    >
      <SectionHeader title={t('Time')}>
        <SlotTimeFields form={form} isNew={!slot} />
      </SectionHeader>
      <SectionHeader title={t('Lesson')}>
        <SlotTeachingFields form={form} extra={extra} />
        <TextField
          label={`${t('Room')} (${t('Optional')})`}
          icon={doorIcon}
          maxLength={50}
          value={draft.room}
          onChange={room => change({room})}
        />
      </SectionHeader>
    </FormScreen>
  )
}
