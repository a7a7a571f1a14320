import {IconLine} from '#/components/IconLine'
import {timerIcon} from '#/icons/timerIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** Says that nobody ended the trip, so the school's server did. */
export function ClosedAutomatically() {
  const {t} = useTexts()
  return <IconLine icon={timerIcon} text={t('Closed automatically')} />
}
