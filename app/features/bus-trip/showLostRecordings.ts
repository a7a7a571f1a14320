import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {dismissFailure} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import type {StudentRecording} from '#/features/bus-trip/StudentRecordings'
import {studentActionLooks} from '#/features/bus-trip/tripStudentActions'
import {personFullName, type TripManifestEntry} from '#/school/transport/records'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

/** Tells a driver what the school will not get from his phone any more; resolves once he has seen it. */
export function showLostRecordings(
  page: PageScope,
  manifest: readonly TripManifestEntry[],
  lost: readonly StudentRecording[],
): Promise<unknown> {
  const lines = lost.map(({studentId, action}) => {
    const entry = manifest.find(({bus_student}) => bus_student.student_user_id === studentId)
    const name = personFullName(entry?.bus_student.student)
    return `${isolatedName(name)}: ${translate(studentActionLooks[action].label)}`
  })
  // This says more than the school's refusal.
  dismissFailure()
  return showNoticeDialog(page, {
    title: translate('The trip is over'),
    message: `${translate('transport.trips.endedTooEarly')}\n\n${lines.join('\n')}`,
  })
}
