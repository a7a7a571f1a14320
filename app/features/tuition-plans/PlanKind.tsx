import {View} from 'react-native'
import {termKindLabel} from '#/components/format/termLabels'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {FeeKindBadge} from '#/features/fee-types/FeeKindBadge'
import type {TuitionPlanInfo} from '#/school/finance/records'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** The fee of a plan. */
export function PlanKind({plan: {template, term, is_customized}}: {plan: TuitionPlanInfo}) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <View style={wrapped.tiny}>
      <Text variant="label">{template?.name ?? texts.t('Custom plan')}</Text>
      <FeeKindBadge fee={template} />
      {term ? <StatusChip isDense label={termKindLabel(term.semester, texts)} color={colors.indigo} /> : null}
      {is_customized ? <StatusChip isDense label={texts.t('Customized')} color={colors.mutedText} /> : null}
    </View>
  )
}
