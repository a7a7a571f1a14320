import {type DeleteImpact, DeleteImpactRows} from '#/components/deletion/DeleteImpactRows'
import {DeletePreviewDialogFrame} from '#/components/deletion/DeletePreviewDialogFrame'
import {DeletePreviewNotice} from '#/components/deletion/DeletePreviewNotice'
import {openDialog} from '#/components/floating/openSheet'
import {booksIcon} from '#/icons/booksIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {doorIcon} from '#/icons/doorIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {tagIcon} from '#/icons/tagIcon'
import {userGearIcon} from '#/icons/userGearIcon'
import {usersIcon} from '#/icons/usersIcon'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {GradeDeletePreview} from '#/school/academic/operations.generated'
import type {GradeOption} from '#/school/academic/records'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/** Tells what is deleted with a grade; true when the user wants it deleted all the same. */
export const showGradeDeleteDialog = async (page: PageScope, grade: GradeOption): Promise<boolean> =>
  (await openDialog<true>(page, close => <GradeDeleteDialog grade={grade} onClose={close} />)) === true

function GradeDeleteDialog({grade, onClose}: {grade: GradeOption; onClose: (isSure?: true) => void}) {
  const {t} = useTexts()
  return (
    <DeletePreviewDialogFrame
      title={t('Delete Grade')}
      subtitle={grade.name}
      load={() => service(AcademicRepository).loadGradeDeletePreview(grade.id)}
      canConfirm={preview => preview.can_delete && preview.blocker_messages.length === 0}
      onConfirm={() => onClose(true)}
      onCancel={() => onClose()}
    >
      {preview => (
        <>
          <DeletePreviewNotice lines={preview.blocker_messages} />
          <DeleteImpactRows impacts={impactsOf(preview)} />
        </>
      )}
    </DeletePreviewDialogFrame>
  )
}

const impactsOf = (preview: GradeDeletePreview): DeleteImpact[] => [
  [doorIcon, 'deletePreview.grade.sections', preview.sections_count, 'blocks'],
  [booksIcon, 'deletePreview.grade.subjects', preview.subjects_count, 'blocks'],
  [usersIcon, 'deletePreview.grade.students', preview.students_count, 'blocks'],
  [calendarBlankIcon, 'deletePreview.otherYearEnrollments', preview.other_year_enrollments_count, 'blocks'],
  [
    receiptIcon,
    'deletePreview.grade.templatesWithPlans',
    preview.tuition_templates_with_plans_count,
    'blocks',
  ],
  [tagIcon, 'deletePreview.grade.templates', preview.tuition_templates_count, 'removed'],
  [userGearIcon, 'deletePreview.scopedGrants', preview.scoped_grants_count, 'toCheck'],
  [listChecksIcon, 'deletePreview.rosters', preview.rosters_count, 'removed'],
]
