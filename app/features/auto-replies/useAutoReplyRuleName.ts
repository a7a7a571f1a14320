import {dayOfWeekLabel} from '#/components/format/dates'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {isolatedText} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'
import {schoolWeekDayOrder} from '#/features/auto-replies/schoolWeekDayOrder'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'

/** Names a rule by its days and times. */
export function useAutoReplyRuleName() {
  const texts = useTexts()
  const {t} = texts
  const session = useSession()
  return ({on_holidays, weekdays, start_minutes, end_minutes}: AutoReplyRuleRecord) => {
    const named = schoolWeekDayOrder(session).filter(day => weekdays.includes(day))
    const days = on_holidays
      ? t('autoReply.kind.holidays')
      : named.length === 7 || named.length === 0
        ? t('autoReply.everyDay')
        : listText(
            named.map(day => dayOfWeekLabel(day, texts)),
            texts,
          )
    const times =
      start_minutes === null || end_minutes === null
        ? t('autoReply.allDay')
        : t('time.fromTo', {
            from: isolatedText(formatMinutesOfDay(start_minutes)),
            to: isolatedText(formatMinutesOfDay(end_minutes)),
          })
    return `${days} · ${times}`
  }
}
