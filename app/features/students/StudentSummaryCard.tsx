import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {RowText} from '#/components/RowText'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {classNameOf, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface StudentSummaryCardProps {
  student: StudentSummary
  onPress: () => void
}

/** One of the school's students in a list. */
export function StudentSummaryCard({student, onPress}: StudentSummaryCardProps) {
  const colors = useColors()
  const name = studentDisplayName(student)
  const isLarge = useIsTextLarge()
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <InitialsAvatar name={name} radius={26} />
        <RowText
          end={
            student.section ? (
              <View style={{maxWidth: isLarge ? '100%' : '50%'}}>
                <StatusChip label={classNameOf(student)} color={colors.brand} isDense />
              </View>
            ) : null
          }
        >
          <Text weight="medium" numberOfLines={2}>
            {name}
          </Text>
          {student.student_number ? (
            <Text variant="caption" tone="muted">
              {student.student_number}
            </Text>
          ) : null}
        </RowText>
      </View>
    </SurfaceCard>
  )
}
