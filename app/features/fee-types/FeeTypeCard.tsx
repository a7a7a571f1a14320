import {View} from 'react-native'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {formatAmount} from '#/components/format/formatAmount'
import {termKindLabel} from '#/components/format/termLabels'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {FeeKindBadge} from '#/features/fee-types/FeeKindBadge'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** One of the school's fees. */
export function FeeTypeCard({feeType, mayManage}: {feeType: TuitionTemplateInfo; mayManage: boolean}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {name, is_active, is_default, term, installments, linked_plan_count, total_amount} = feeType
  const counts = [
    installments.length > 0 && t('{count} installments', {count: installments.length}),
    linked_plan_count > 0 && t('{count} linked plans', {count: linked_plan_count}),
  ].filter(Boolean)
  const edit = () => service(Router).push('/supervisor/tuition-templates/form', feeType)
  return (
    <SurfaceCard
      padding={space.medium}
      {...(mayManage && {onPress: edit})}
      trailing={mayManage && <EditDeleteMenu onEdit={edit} onDelete={false} />}
    >
      <View style={stacked.tiny}>
        <View style={[wrapped.small, {rowGap: 0}]}>
          <Text weight="medium" tone={is_active ? 'text' : 'muted'} numberOfLines={2} grow="wrapping">
            {name}
          </Text>
          <Text weight="bold" tone={is_active ? 'accent' : 'muted'}>
            {formatAmount(total_amount, texts)}
          </Text>
        </View>
        <View style={wrapped.tiny}>
          {is_active ? null : <StatusChip isDense label={t('Stopped')} color={colors.mutedText} />}
          <FeeKindBadge fee={feeType} />
          {is_default ? <StatusChip isDense label={t('Default')} color={colors.brand} /> : null}
          {term ? (
            <StatusChip isDense label={termKindLabel(term.semester, texts)} color={colors.indigo} />
          ) : null}
        </View>
        {counts.length > 0 ? (
          <Text variant="caption" tone="muted">
            {counts.join(' · ')}
          </Text>
        ) : null}
      </View>
    </SurfaceCard>
  )
}
