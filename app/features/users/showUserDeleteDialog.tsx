import {type DeleteImpact, DeleteImpactRows} from '#/components/deletion/DeleteImpactRows'
import {DeletePreviewDialogFrame} from '#/components/deletion/DeletePreviewDialogFrame'
import {DeletePreviewInfoRow} from '#/components/deletion/DeletePreviewInfoRow'
import {DeletePreviewNotice} from '#/components/deletion/DeletePreviewNotice'
import {openDialog} from '#/components/floating/openSheet'
import {archiveIcon} from '#/icons/archiveIcon'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {busIcon} from '#/icons/busIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {pathIcon} from '#/icons/pathIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {studentIcon} from '#/icons/studentIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import type {SchoolUserDeletePreview} from '#/school/users/operations.generated'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {UsersRepository} from '#/school/users/UsersRepository'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Tells what is deleted with an account; true only when the user wants it deleted. */
export const showUserDeleteDialog = async (page: PageScope, user: SchoolUserRecord): Promise<boolean> =>
  (await openDialog<boolean>(page, close => <UserDeleteDialog user={user} onClose={close} />)) === true

interface UserDeleteDialogProps {
  user: SchoolUserRecord
  onClose: (isConfirmed?: boolean) => void
}

function UserDeleteDialog({user, onClose}: UserDeleteDialogProps) {
  const {t} = useTexts()
  return (
    <DeletePreviewDialogFrame
      title={t('Delete User')}
      subtitle={staffDisplayName(user)}
      load={() => service(UsersRepository).loadSchoolUserDeletePreview(user.id)}
      canConfirm={({can_delete, blocker_messages}) => can_delete && blocker_messages.length === 0}
      onConfirm={() => onClose(true)}
      onCancel={() => onClose()}
    >
      {preview => <Consequences preview={preview} />}
    </DeletePreviewDialogFrame>
  )
}

function Consequences({preview}: {preview: SchoolUserDeletePreview}) {
  const {t} = useTexts()
  const {is_last_membership, children_without_other_parent_count: count, blocker_messages} = preview
  const {sent_posts_count: posts, recorded_attendance_count: attendance, files_count: files} = preview
  const impacts = impactsOf(preview)
  return (
    <>
      {blocker_messages.length > 0 ? <DeletePreviewNotice lines={blocker_messages} /> : null}
      {is_last_membership ? (
        <DeletePreviewInfoRow
          icon={userMinusIcon}
          text={t('deletePreview.user.lastMembership')}
          tone="error"
        />
      ) : (
        <DeletePreviewInfoRow icon={buildingsIcon} text={t('deletePreview.user.otherSchools')} />
      )}
      {count > 0 ? (
        <DeletePreviewNotice isWarning lines={[t('deletePreview.user.orphanedChildren', {count})]} />
      ) : null}
      {impacts.some(([, , number]) => number > 0) ? <DeleteImpactRows impacts={impacts} /> : null}
      {posts + attendance + files > 0 ? (
        <DeletePreviewInfoRow
          icon={archiveIcon}
          text={t('deletePreview.user.history', {posts, attendance, files})}
          tone="success"
        />
      ) : null}
    </>
  )
}

const impactsOf = (preview: SchoolUserDeletePreview): DeleteImpact[] => [
  [
    chalkboardTeacherIcon,
    'deletePreview.user.teachingAssignments',
    preview.teaching_assignments_count,
    'removed',
  ],
  [calendarDotsIcon, 'deletePreview.scheduleSlots', preview.schedule_slots_count, 'noTeacher'],
  [studentIcon, 'deletePreview.user.children', preview.children_count, 'unlinked'],
  [busIcon, 'deletePreview.user.busCrew', preview.bus_crew_count, 'removed'],
  [pathIcon, 'deletePreview.user.tripCrew', preview.trip_crew_count, 'removed'],
  [shieldCheckIcon, 'deletePreview.user.roleGrants', preview.role_grants_count, 'removed'],
]
