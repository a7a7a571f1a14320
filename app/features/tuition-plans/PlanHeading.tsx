import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {Text} from '#/components/Text'
import {PlanKind} from '#/features/tuition-plans/PlanKind'
import {PlanStatusChip} from '#/features/tuition-plans/PlanStatusChip'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {studentNameOf} from '#/session/studentNameOf'
import {columns, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

/** The student and the fee of a plan, with its status. */
export function PlanHeading({plan}: {plan: TuitionPlanInfo}) {
  const name = studentNameOf(plan)
  // Two children may have the same name, and the money is for one of them.
  const facts = [plan.student.student_profile?.student_number, plan.academic_year.name]
  return (
    <View style={columns.medium}>
      <InitialsAvatar name={name} radius={22} />
      <View style={{flex: 1, gap: space.tiny}}>
        <View style={wrapped.tiny}>
          <Text variant="subtitle" weight="bold" numberOfLines={2} grow="wrapping">
            {name}
          </Text>
          <PlanStatusChip plan={plan} />
        </View>
        <Text variant="caption" tone="muted" numberOfLines={1}>
          {facts.filter(Boolean).join(' · ')}
        </Text>
        <PlanKind plan={plan} />
      </View>
    </View>
  )
}
