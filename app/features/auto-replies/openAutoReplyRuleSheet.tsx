import {View} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {FilterPill} from '#/components/FilterPill'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {dayOfWeekLabel} from '#/components/format/dates'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useFieldProblem} from '#/components/useFieldProblem'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import type {AutoReplyRulesCubit} from '#/features/auto-replies/AutoReplyRulesCubit'
import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'
import {formOf, hasHalfOfTimes, lacksDays, withDay} from '#/features/auto-replies/autoReplyForm'
import {schoolWeekDayOrder} from '#/features/auto-replies/schoolWeekDayOrder'
import {useAutoReplyRuleName} from '#/features/auto-replies/useAutoReplyRuleName'
import {TimeFieldRow} from '#/features/school-settings/TimeFieldRow'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked, wrapped} from '#/shell/theme/layouts'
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
  const nameOf = useAutoReplyRuleName()
  const form = useForm(['auto-reply', rule?.id], formOf(rule), {
    isNew: !rule,
    ...useShownList(rules, 'rules'),
    describe: one => [nameOf(one), one.message],
  })
  const {fields, change} = form
  const days = useFieldProblem<View>({label: t('autoReply.days'), value: fields.days})
  const saveAutoReplyRule = async () => {
    if (lacksDays(fields)) return showFieldRequiredWarning(t('autoReply.days'))
    if (hasHalfOfTimes(fields)) {
      showAppSnackbar(t('autoReply.timePairHint'), 'error')
      return
    }
    await (rule ? rules.updateRule(rule, fields) : form.add(() => rules.createRule(fields)))
    showAppSnackbar(t('autoReply.saved'), 'success')
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(rule ? 'autoReply.edit' : 'autoReply.add')}
      onSave={saveAutoReplyRule}
      onCancel={onClose}
    >
      <View style={stacked.small}>
        <LabelValueText text={t('autoReply.kind')} />
        <SegmentedChoice
          label={t('autoReply.kind')}
          options={[
            {value: false, label: t('autoReply.kind.weekdays'), icon: calendarDotsIcon},
            {value: true, label: t('autoReply.kind.holidays'), icon: calendarXIcon},
          ]}
          value={fields.onHolidays}
          onChange={onHolidays => change({onHolidays})}
        />
      </View>
      {fields.onHolidays ? (
        <Hint text={t('autoReply.holidaysHint')} />
      ) : (
        <View ref={days.frame} style={stacked.small}>
          <LabelValueText text={t('autoReply.days')} />
          <View style={wrapped.small}>
            {schoolWeekDayOrder(session).map(day => (
              <FilterPill
                key={day}
                label={dayOfWeekLabel(day, texts)}
                isSelected={fields.days.includes(day)}
                onPress={() => change(withDay(fields, day))}
              />
            ))}
          </View>
          <FieldProblem text={days.problem} />
        </View>
      )}
      <View style={stacked.small}>
        <View style={[columns.medium, {flexWrap: 'wrap'}]}>
          <TimeFieldRow
            label={t('school.attendanceHours.timeFrom')}
            value={fields.start}
            onChange={start => change({start})}
          />
          <TimeFieldRow
            label={t('school.attendanceHours.timeTo')}
            value={fields.end}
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
        value={fields.message}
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
