import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteButtons} from '#/components/EditDeleteButtons'
import {useRowName} from '#/components/rowName'
import {LessonCard} from '#/features/timetable/LessonCard'
import type {ShownTimetable} from '#/features/timetable/useShownTimetable'
import {sectionLabel} from '#/school/academic/sectionLabel'
import {type ScheduleSlotEntry, TimetableBloc} from '#/school/timetable/TimetableBloc'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface ScheduleSlotCardProps {
  slot: ScheduleSlotEntry
  /** The lesson's place in the day. */
  place: number
  shown: ShownTimetable
}

/** A lesson, with its menu for users who may change it. */
export function ScheduleSlotCard({slot, place, shown}: ScheduleSlotCardProps) {
  const {t} = useTexts()
  const page = usePage()
  const colors = useColors()
  const timetable = useHolder(TimetableBloc)
  const name = useRowName()
  const {teacherAssignments} = useSession()
  const taught = teacherAssignments.find(({section_id}) => section_id === slot.section_id)?.section
  const label = shown.section?.label ?? sectionLabel(taught ?? slot.section)
  const accents = [colors.brand, colors.indigo, colors.amber, colors.success, colors.mutedText]

  const edit = () =>
    service(Router).push('/supervisor/timetable/slot', {
      sectionId: slot.section_id,
      sectionName: label,
      gradeId: shown.section ? shown.section.gradeId : taught?.grade.id,
      slot,
    })
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: t('Are you sure you want to delete this schedule slot?'),
    })
    if (isSure) void timetable.deleteScheduleSlot(slot.id)
  }
  return (
    <LessonCard
      slot={slot}
      color={accents[place % accents.length]!}
      section={shown.isTeachers && !shown.classId ? label : undefined}
    >
      {shown.mayChange ? (
        <View style={{flexDirection: 'row', marginHorizontal: -space.small}}>
          <EditDeleteButtons onEdit={() => void edit()} onDelete={remove} />
        </View>
      ) : null}
    </LessonCard>
  )
}
