import {type DeleteImpact, DeleteImpactRows} from '#/components/deletion/DeleteImpactRows'
import {DeletePreviewDialogFrame} from '#/components/deletion/DeletePreviewDialogFrame'
import {DeletePreviewNotice} from '#/components/deletion/DeletePreviewNotice'
import {openDialog} from '#/components/floating/openSheet'
import {formatAmount} from '#/components/format/formatAmount'
import {Text} from '#/components/Text'
import {busIcon} from '#/icons/busIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {clipboardTextIcon} from '#/icons/clipboardTextIcon'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {examIcon} from '#/icons/examIcon'
import {fileTextIcon} from '#/icons/fileTextIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {handHeartIcon} from '#/icons/handHeartIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {smileyIcon} from '#/icons/smileyIcon'
import {stackIcon} from '#/icons/stackIcon'
import {trophyIcon} from '#/icons/trophyIcon'
import type {StudentDeletePreview} from '#/school/students/operations.generated'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Tells what is deleted with a student; true only when the user wants it all deleted. */
export const showStudentDeleteDialog = async (page: PageScope, student: StudentSummary): Promise<boolean> =>
  (await openDialog<boolean>(page, close => <StudentDeleteDialog student={student} onClose={close} />)) ===
  true

interface StudentDeleteDialogProps {
  student: StudentSummary
  onClose: (isConfirmed?: boolean) => void
}

function StudentDeleteDialog({student, onClose}: StudentDeleteDialogProps) {
  const {t} = useTexts()
  return (
    <DeletePreviewDialogFrame
      title={t('deletePreview.student.title')}
      subtitle={studentDisplayName(student)}
      load={() => service(StudentsRepository).loadStudentDeletePreview(student.id)}
      canConfirm={isAllowed}
      onConfirm={() => onClose(true)}
      onCancel={() => onClose()}
    >
      {preview => <Consequences preview={preview} />}
    </DeletePreviewDialogFrame>
  )
}

const isAllowed = ({can_delete, blocker_messages}: StudentDeletePreview): boolean =>
  can_delete && blocker_messages.length === 0

const hasAny = (impacts: readonly DeleteImpact[]): boolean => impacts.some(([, , count]) => count > 0)

function Consequences({preview}: {preview: StudentDeletePreview}) {
  const {t} = useTexts()
  const removed = removedWith(preview)
  const {tuition_plans_count, payments_count, parents_kept_count, parents_to_delete} = preview
  const others = tuition_plans_count + payments_count + parents_kept_count + parents_to_delete.length
  const isAlone = others === 0 && !hasAny(standingAgainst(preview)) && isAllowed(preview)
  return (
    <>
      <Fees preview={preview} />
      <Parents preview={preview} />
      {hasAny(removed) || isAlone ? <DeleteImpactRows impacts={removed} /> : null}
      <DeletePreviewNotice lines={preview.blocker_messages} footer={t('deletePreview.student.suspendHint')} />
      <DeleteImpactRows isContinued impacts={standingAgainst(preview)} />
    </>
  )
}

function Fees({preview}: {preview: StudentDeletePreview}) {
  const texts = useTexts()
  const {tuition_plans_count: plans, payments_count: payments, payments_total} = preview
  if (plans + payments === 0) return null
  const total = formatAmount(payments_total, texts)
  return (
    <DeletePreviewNotice
      isWarning
      lines={[texts.t('deletePreview.student.fees', {plans, payments, total})]}
    />
  )
}

/** Parents without another child at the school are deleted too. */
function Parents({preview}: {preview: StudentDeletePreview}) {
  const {t} = useTexts()
  const {parents_to_delete, parents_kept_count: count} = preview
  const kept = count > 0 ? t('deletePreview.student.parentsKept', {count}) : undefined
  if (parents_to_delete.length === 0) {
    return kept ? (
      <Text variant="caption" tone="muted">
        {kept}
      </Text>
    ) : null
  }
  const lines = parents_to_delete.map(parent =>
    t('deletePreview.student.parentDeleted', {name: fullNameOf(parent) || '—'}),
  )
  return <DeletePreviewNotice isWarning lines={lines} footer={kept} />
}

const removedWith = (preview: StudentDeletePreview): DeleteImpact[] => [
  [stackIcon, 'deletePreview.student.enrollments', preview.enrollments_count, 'removed'],
  [listChecksIcon, 'deletePreview.student.rosterEntries', preview.roster_entries_count, 'removed'],
  [handHeartIcon, 'deletePreview.student.homePositives', preview.home_positives_count, 'removed'],
  [trophyIcon, 'deletePreview.student.challengePoints', preview.challenge_points_count, 'removed'],
  [notePencilIcon, 'deletePreview.student.updateRequests', preview.update_requests_count, 'removed'],
  [contactlessPaymentIcon, 'deletePreview.student.credentials', preview.credentials_count, 'removed'],
  [busIcon, 'deletePreview.student.busMemberships', preview.bus_memberships_count, 'removed'],
  [clipboardTextIcon, 'deletePreview.student.notes', preview.notes_count, 'removed'],
]

const standingAgainst = (preview: StudentDeletePreview): DeleteImpact[] => [
  [examIcon, 'deletePreview.student.grades', preview.grades_count, 'blocks'],
  [calendarCheckIcon, 'deletePreview.student.attendance', preview.attendance_count, 'blocks'],
  [smileyIcon, 'deletePreview.student.behavior', preview.behavior_posts_count, 'blocks'],
  [fileTextIcon, 'deletePreview.student.reportCards', preview.report_cards_count, 'blocks'],
  [firstAidKitIcon, 'deletePreview.student.excuses', preview.excuses_count, 'blocks'],
]
