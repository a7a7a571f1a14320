import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {Text} from '#/components/Text'
import {PlanKind} from '#/features/tuition-plans/PlanKind'
import {PlanStatusChip} from '#/features/tuition-plans/PlanStatusChip'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {studentNameOf} from '#/session/studentNameOf'
import {columns, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

/** Whose plan it is, how far it is paid, and what it is for. */
export function PlanHeading({plan}: {plan: TuitionPlanInfo}) {
  const name = studentNameOf(plan)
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
          {plan.academic_year.name}
        </Text>
        <PlanKind plan={plan} />
      </View>
    </View>
  )
}
