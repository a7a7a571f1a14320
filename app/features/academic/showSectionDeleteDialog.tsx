import {useState} from 'react'
import {View} from 'react-native'
import {type DeleteImpact, DeleteImpactRows} from '#/components/deletion/DeleteImpactRows'
import {DeletePreviewDialogFrame} from '#/components/deletion/DeletePreviewDialogFrame'
import {DeletePreviewNotice} from '#/components/deletion/DeletePreviewNotice'
import {openDialog, openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {SelectionField} from '#/components/SelectionField'
import {Text} from '#/components/Text'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {doorIcon} from '#/icons/doorIcon'
import {examIcon} from '#/icons/examIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {userGearIcon} from '#/icons/userGearIcon'
import {usersIcon} from '#/icons/usersIcon'
import {AcademicRepository} from '#/school/academic/AcademicRepository'
import type {SectionDeletePreview} from '#/school/academic/operations.generated'
import type {SectionOption} from '#/school/academic/records'
import {sectionLabel} from '#/school/academic/sectionLabel'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {type PageScope, usePage} from '#/state/useHolder'

interface SectionDeleteChoice {
  /** Where the section's students go; undefined when there are none. */
  readonly moveToSectionId: string | undefined
}

/** Tells what is deleted with a section and where its students can move; undefined when it shall stay. */
export const showSectionDeleteDialog = (
  page: PageScope,
  section: SectionOption,
  yearName: string | undefined,
): Promise<SectionDeleteChoice | undefined> =>
  openDialog<SectionDeleteChoice>(page, close => (
    <SectionDeleteDialog section={section} yearName={yearName} onClose={close} />
  ))

interface SectionDeleteDialogProps {
  section: SectionOption
  /** Each year has sections of the same names. */
  yearName: string | undefined
  onClose: (choice?: SectionDeleteChoice) => void
}

function SectionDeleteDialog({section, yearName, onClose}: SectionDeleteDialogProps) {
  const {t} = useTexts()
  const [target, setTarget] = useState<MoveTarget>()
  return (
    <DeletePreviewDialogFrame
      title={t('Delete Section')}
      subtitle={[sectionLabel(section), yearName].filter(Boolean).join(' — ')}
      load={() => service(AcademicRepository).loadSectionDeletePreview(section.id)}
      canConfirm={preview =>
        preview.students_count > 0
          ? target !== undefined
          : preview.can_delete_without_move && preview.blocker_messages.length === 0
      }
      onConfirm={() => onClose({moveToSectionId: target?.id})}
      onCancel={() => onClose()}
    >
      {preview => (
        <>
          <Obstacles preview={preview} target={target} onPickTarget={setTarget} />
          <DeleteImpactRows impacts={impactsOf(preview, target !== undefined)} />
        </>
      )}
    </DeletePreviewDialogFrame>
  )
}

type MoveTarget = SectionDeletePreview['move_targets'][number]

interface ObstaclesProps {
  preview: SectionDeletePreview
  target: MoveTarget | undefined
  onPickTarget: (target: MoveTarget) => void
}

/** Why the section cannot be deleted yet, and the choice that changes that. */
function Obstacles({preview, target, onPickTarget}: ObstaclesProps) {
  const {t} = useTexts()
  const page = usePage()
  const {students_count, blocker_messages, move_targets, attendance_count} = preview
  if (students_count === 0) {
    return (
      <>
        <DeletePreviewNotice lines={blocker_messages} />
        {attendance_count > 0 ? (
          <DeletePreviewNotice
            isWarning
            lines={[t('deletePreview.section.attendance'), t('deletePreview.section.keepAttendance')]}
          />
        ) : null}
      </>
    )
  }
  if (move_targets.length === 0) {
    return <DeletePreviewNotice lines={[...blocker_messages, t('deletePreview.section.noTargets')]} />
  }
  const labelOf = ({name, student_count}: MoveTarget) => `${name} (${student_count})`
  const pick = async () => {
    const picked = await openSheet<MoveTarget>(page, close => (
      <PickerSheet
        title={t('deletePreview.section.moveTo')}
        icon={doorIcon}
        options={move_targets.map(to => ({key: to.id, label: labelOf(to), onPick: () => close(to)}))}
      />
    ))
    if (picked) onPickTarget(picked)
  }
  return (
    <View style={stacked.small}>
      <Text tone="muted">{t('deletePreview.section.moveHint')}</Text>
      <SelectionField
        icon={doorIcon}
        hint={t('deletePreview.section.moveTo')}
        value={target && labelOf(target)}
        onPress={pick}
      />
    </View>
  )
}

function impactsOf(preview: SectionDeletePreview, isMoving: boolean): DeleteImpact[] {
  const moved = (otherwise: DeleteImpact[3]) => (isMoving ? 'moved' : otherwise)
  return [
    [usersIcon, 'deletePreview.section.students', preview.students_count, moved('blocks')],
    [
      calendarBlankIcon,
      'deletePreview.otherYearEnrollments',
      preview.other_year_enrollments_count,
      moved('blocks'),
    ],
    [calendarCheckIcon, 'deletePreview.section.attendance', preview.attendance_count, moved('destroyed')],
    [listChecksIcon, 'deletePreview.rosters', preview.rosters_count, moved('removed')],
    [examIcon, 'deletePreview.section.assessments', preview.assessments_count, moved('subjectWide')],
    [
      chalkboardTeacherIcon,
      'deletePreview.section.teacherLinks',
      preview.teacher_assignments_count,
      'removed',
    ],
    [calendarDotsIcon, 'deletePreview.scheduleSlots', preview.schedule_slots_count, 'removed'],
    [userGearIcon, 'deletePreview.scopedGrants', preview.scoped_grants_count, 'toCheck'],
    [megaphoneSimpleIcon, 'deletePreview.section.sentPosts', preview.sent_posts_count, 'kept'],
  ]
}
