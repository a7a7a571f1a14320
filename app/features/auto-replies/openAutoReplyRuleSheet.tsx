import {useState} from 'react'
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {dayOfWeekLabel} from '#/components/format/dates'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import type {AutoReplyRulesCubit} from '#/features/auto-replies/AutoReplyRulesCubit'
import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'
import {
  type AutoReplyForm,
  formOf,
  hasHalfOfTimes,
  lacksDays,
  withDay,
} from '#/features/auto-replies/autoReplyForm'
import {schoolWeekDayOrder} from '#/features/auto-replies/schoolWeekDayOrder'
import {TimeFieldRow} from '#/features/school-settings/TimeFieldRow'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Changes a rule, or makes a new one. */
export const openAutoReplyRuleSheet = (
  page: PageScope,
  rules: AutoReplyRulesCubit,
  rule?: AutoReplyRuleRecord,
): Promise<unknown> =>
  openSheet(page, close => <AutoReplyRuleSheet rules={rules} rule={rule} onClose={close} />)

interface AutoReplyRuleSheetProps {
  rules: AutoReplyRulesCubit
  rule: AutoReplyRuleRecord | undefined
  onClose: () => void
}

function AutoReplyRuleSheet({rules, rule, onClose}: AutoReplyRuleSheetProps) {
  const texts = useTexts()
  const {t} = texts
  const session = useSession()
  const [form, setForm] = useState(() => formOf(rule))
  const change = (values: Partial<AutoReplyForm>) => setForm(before => ({...before, ...values}))
  const saveAutoReplyRule = async () => {
    if (lacksDays(form)) {
      showFieldRequiredWarning(t('autoReply.days'))
      return
    }
    if (hasHalfOfTimes(form)) {
      showAppSnackbar(t('autoReply.timePairHint'), 'error')
      return
    }
    await (rule ? rules.updateRule(rule, form) : rules.createRule(form))
    showAppSnackbar(t('autoReply.saved'), 'success')
    onClose()
  }
  return (
    <FormSheet
      title={t(rule ? 'autoReply.edit' : 'autoReply.add')}
      saveLabel={t('Save')}
      onSave={saveAutoReplyRule}
      flight={['auto-reply', rule?.id]}
      onCancel={onClose}
    >
      <View style={{gap: 8}}>
        <LabelValueText text={t('autoReply.kind')} />
        <SegmentedChoice
          label={t('autoReply.kind')}
          options={[
            {value: false, label: t('autoReply.kind.weekdays'), icon: calendarDotsIcon},
            {value: true, label: t('autoReply.kind.holidays'), icon: calendarXIcon},
          ]}
          value={form.onHolidays}
          onChange={onHolidays => change({onHolidays})}
        />
      </View>
      {form.onHolidays ? (
        <Hint text={t('autoReply.holidaysHint')} />
      ) : (
        <View style={{gap: 8}}>
          <LabelValueText text={t('autoReply.days')} />
          <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 8}}>
            {schoolWeekDayOrder(session).map(day => (
              <FilterPill
                key={day}
                label={dayOfWeekLabel(day, texts)}
                isSelected={form.days.includes(day)}
                onPress={() => setForm(before => withDay(before, day))}
              />
            ))}
          </View>
        </View>
      )}
      <View style={{gap: 8}}>
        <View style={{flexDirection: 'row', gap: 12}}>
          <TimeFieldRow
            label={t('school.attendanceHours.timeFrom')}
            value={form.start}
            onChange={start => change({start})}
          />
          <TimeFieldRow
            label={t('school.attendanceHours.timeTo')}
            value={form.end}
            usual={14 * 60}
            onChange={end => change({end})}
          />
        </View>
        <Hint text={t('autoReply.allDayHint')} />
      </View>
      <TextField
        lines={2}
        maxLength={500}
        label={t('school.outOfHoursAutoReply.textLabel')}
        hint={t('school.outOfHoursAutoReply.defaultText')}
        value={form.message}
        onChange={message => change({message})}
      />
    </FormSheet>
  )
}

const Hint = ({text}: {text: string}) => (
  <Text variant="caption" tone="muted">
    {text}
  </Text>
)
