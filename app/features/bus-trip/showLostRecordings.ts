import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {dismissFailure} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import {type RecordedAction, studentActionLooks} from '#/features/bus-trip/tripStudentActions'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Tells a driver which recordings the school will not get from his phone any more; resolves once he has seen it. */
export function showLostRecordings(
  page: PageScope,
  lost: readonly {readonly name: string; readonly action: RecordedAction}[],
): Promise<unknown> {
  const lines = lost.map(
    ({name, action}) => `${isolatedName(name)}: ${translate(studentActionLooks[action].label)}`,
  )
  // The dialog says more than the message of the school's refusal.
  dismissFailure()
  return showNoticeDialog(page, {
    title: translate('The trip is over'),
    message: `${translate('transport.trips.endedTooEarly')}\n\n${lines.join('\n')}`,
  })
}
