import {View} from 'react-native'
import {formatHourMinute} from '#/components/format/dates'
import {isolatedRangeText} from '#/components/format/isolatedText'
import {useAsOfNow} from '#/components/format/useNow'
import {Icon, type IconShape} from '#/components/Icon'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {TeacherDay} from '#/features/home/HomeDashboardRepository'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {doorIcon} from '#/icons/doorIcon'
import {islandIcon} from '#/icons/islandIcon'
import {Motion} from '#/platform/motion'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import {onSchoolClock} from '#/session/schoolClock'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Today's lessons one after the other, or the reason why there are none. */
export function TodaySchedule({day: {slots, holidayName}}: {day: TeacherDay}) {
  const {t} = useTexts()
  if (slots.length === 0) {
    return holidayName ? (
      <DayNotice icon={islandIcon} text={t('teacher.home.holiday', {name: holidayName})} />
    ) : (
      <DayNotice icon={calendarCheckIcon} text={t('No schedule slots')} />
    )
  }
  return slots.map((slot, index) => (
    <Motion key={slot.id} shown from="near" enter={500} leave={0} delay={index * 100}>
      <TodaySlotCard slot={slot} />
    </Motion>
  ))
}

function DayNotice({icon, text}: {icon: IconShape; text: string}) {
  const colors = useColors()
  return (
    <SurfaceCard radius={20} style={{alignItems: 'center', gap: space.small}}>
      <Icon icon={icon} size={44} color={colors.asText(colors.brand)} look="tile" />
      <Text tone="muted" align="center">
        {text}
      </Text>
    </SurfaceCard>
  )
}

function TodaySlotCard({slot}: {slot: ScheduleSlotEntry}) {
  const colors = useColors()
  const {teacherAssignments} = useSession()
  const {section} = teacherAssignments.find(({section_id}) => section_id === slot.section_id) ?? slot
  const time = useAsOfNow(now => formatHourMinute(onSchoolClock(now)))
  const isNow = slot.start_time <= time && time < slot.end_time
  const isOver = slot.end_time <= time
  return (
    <SurfaceCard
      radius={20}
      padding={space.medium}
      style={[
        beside.medium,
        isNow && {borderWidth: 1, borderColor: colors.asText(colors.brand), backgroundColor: colors.tint},
      ]}
    >
      <View
        style={{
          width: 40,
          height: 40,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: corners.medium,
          backgroundColor: isNow ? colors.asFill(colors.brand) : withOpacity(colors.brand, tinted),
        }}
      >
        <Text weight="bold" tone={isNow ? 'onFill' : 'accent'}>
          {slot.slot_number}
        </Text>
      </View>
      <View style={[wrapped.medium, {rowGap: space.tight, flex: 1}]}>
        <View style={{flexGrow: 1, maxWidth: '100%'}}>
          <Text weight="bold" tone={isOver ? 'muted' : 'text'} numberOfLines={1}>
            {slot.subject.name}
          </Text>
          <View style={beside.medium}>
            <Text variant="label" weight="regular" tone="muted">
              {isolatedRangeText(slot.start_time, slot.end_time, '-')}
            </Text>
            {slot.room ? (
              <View style={[beside.tiny, {flexShrink: 1}]}>
                <Icon icon={doorIcon} size={14} color={colors.asText(colors.mutedText)} />
                <Text variant="label" weight="regular" tone="muted" numberOfLines={1}>
                  {slot.room}
                </Text>
              </View>
            ) : null}
          </View>
        </View>
        <View
          style={{
            paddingHorizontal: space.small,
            paddingVertical: space.hair,
            borderRadius: corners.round,
            backgroundColor: withOpacity(colors.indigo, tinted),
          }}
        >
          <Text variant="caption" weight="medium" color={colors.asText(colors.indigo)} numberOfLines={1}>
            {'grade' in section ? `${section.grade.name} · ${section.name}` : section.name}
          </Text>
        </View>
      </View>
    </SurfaceCard>
  )
}
