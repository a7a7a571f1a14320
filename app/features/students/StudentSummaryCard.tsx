import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {classNameOf, type StudentSummary, studentDisplayName} from '#/features/students/records'
import {useColors} from '#/shell/theme/useColors'

interface StudentSummaryCardProps {
  student: StudentSummary
  onPress: () => void
}

/** One of the school's students in a list. */
export function StudentSummaryCard({student, onPress}: StudentSummaryCardProps) {
  const colors = useColors()
  const name = studentDisplayName(student)
  return (
    <SurfaceCard padding={12} onPress={onPress}>
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <InitialsAvatar name={name} radius={26} />
        <View style={{flex: 1}}>
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          {student.student_number ? (
            <Text variant="caption" tone="muted">
              {student.student_number}
            </Text>
          ) : null}
        </View>
        {student.section ? (
          <View style={{maxWidth: '50%'}}>
            <StatusChip label={classNameOf(student)} color={colors.brand} isDense />
          </View>
        ) : null}
      </View>
    </SurfaceCard>
  )
}
