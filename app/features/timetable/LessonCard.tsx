import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {MarkedCard} from '#/components/MarkedCard'
import {RowText} from '#/components/RowText'
import {useIsTextLarge, useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {doorIcon} from '#/icons/doorIcon'
import {studentIcon} from '#/icons/studentIcon'
import {userIcon} from '#/icons/userIcon'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import {fullNameOf} from '#/session/fullNameOf'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface LessonCardProps {
  slot: ScheduleSlotEntry
  color: string
  /** The lesson's section, in lists with several. */
  section?: string | undefined
  /** False where all lessons are the user's own. */
  showsTeacher?: boolean
  /** Buttons at the card's end. */
  children?: ReactNode
}

/** One lesson with its time, subject, teacher and room. */
export function LessonCard({slot, color, section, showsTeacher = true, children}: LessonCardProps) {
  const colors = useColors()
  const isLarge = useIsTextLarge()
  const teacher = showsTeacher && slot.teacher ? fullNameOf(slot.teacher) : ''
  return (
    <MarkedCard color={color}>
      <View style={{width: 56 * useTextScale(), alignItems: 'center'}}>
        <Text weight="bold" color={colors.asText(color)}>
          {slot.start_time}
        </Text>
        <Text variant="caption" tone="muted">
          {slot.end_time}
        </Text>
      </View>
      {isLarge ? null : <View style={{width: 1, height: 36, backgroundColor: colors.strongOutline}} />}
      <RowText gap={space.hair} end={children}>
        <Text weight="medium">{slot.subject.name}</Text>
        <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.medium}}>
          {section ? <Fact icon={studentIcon} text={section} /> : null}
          {teacher ? <Fact icon={userIcon} text={teacher} /> : null}
          {slot.room ? <Fact icon={doorIcon} text={slot.room} /> : null}
        </View>
      </RowText>
    </MarkedCard>
  )
}

function Fact({icon, text}: {icon: IconShape; text: string}) {
  const colors = useColors()
  return (
    <View style={[beside.tiny, {flexShrink: 1}]}>
      <Icon icon={icon} size={14} color={colors.asText(colors.mutedText)} />
      <Text variant="caption" tone="muted" numberOfLines={1}>
        {text}
      </Text>
    </View>
  )
}
