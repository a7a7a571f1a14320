import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {useFeedback} from '#/components/floating/useFeedback'
import {isolatedText} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {AutoReplyRulesCubit} from '#/features/auto-replies/AutoReplyRulesCubit'
import type {AutoReplyRuleRecord} from '#/features/auto-replies/AutoReplyRulesRepository'
import {openAutoReplyRuleSheet} from '#/features/auto-replies/openAutoReplyRuleSheet'
import {useAutoReplyRuleName} from '#/features/auto-replies/useAutoReplyRuleName'
import {calendarXIcon} from '#/icons/calendarXIcon'
import {clockIcon} from '#/icons/clockIcon'
import {lightningIcon} from '#/icons/lightningIcon'
import {pauseIcon} from '#/icons/pauseIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {playIcon} from '#/icons/playIcon'
import {plusIcon} from '#/icons/plusIcon'
import {trashIcon} from '#/icons/trashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The school may have no more rules. */
const mostRules = 20

/** The school's automatic answers to parents for times when nobody is there. */
export function AutoReplyRulesPage() {
  const {t} = useTexts()
  const page = usePage()
  const rules = useHolder(AutoReplyRulesCubit)
  const count = useHolderState(rules, state => state.rules.length)
  const nameOf = useAutoReplyRuleName()
  useFeedback(rules)
  useLoad(() => rules.loadRules())
  const add = () => void openAutoReplyRuleSheet(page, rules)
  return (
    <Screen
      title={t('autoReply.title')}
      action={<Button icon={plusIcon} label={t('autoReply.add')} onPress={add} />}
    >
      <HolderList
        holder={rules}
        part="rules"
        rowHeight={88}
        header={
          <View style={{marginBottom: space.small}}>
            <Text variant="caption" tone="muted">
              {isolatedText(`${count} / ${mostRules}`)}
            </Text>
          </View>
        }
        nameOf={nameOf}
        empty={{
          icon: lightningIcon,
          message: t('autoReply.empty'),
          detail: t('autoReply.emptyHint'),
          actionLabel: t('autoReply.add'),
          onAction: add,
        }}
        row={rule => <AutoReplyRuleTile rule={rule} />}
      />
    </Screen>
  )
}

function AutoReplyRuleTile({rule}: {rule: AutoReplyRuleRecord}) {
  const {t} = useTexts()
  const colors = useColors()
  const name = useAutoReplyRuleName()(rule)
  const {on_holidays, is_active, message} = rule
  return (
    <SurfaceCard padding={space.medium} trailing={<RuleMenu rule={rule} />}>
      <View style={columns.medium}>
        <IconTile
          icon={on_holidays ? calendarXIcon : clockIcon}
          color={is_active ? colors.brand : colors.mutedText}
        />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium">{name}</Text>
          <Text variant="label" weight="regular" tone="muted" numberOfLines={4}>
            {message?.trim() || t('school.outOfHoursAutoReply.defaultText')}
          </Text>
          {is_active ? null : (
            <StatusChip isDense label={t('customFields.inactive')} color={colors.mutedText} />
          )}
        </View>
      </View>
    </SurfaceCard>
  )
}

function RuleMenu({rule}: {rule: AutoReplyRuleRecord}) {
  const {t} = useTexts()
  const page = usePage()
  const rules = useHolder(AutoReplyRulesCubit)
  const nameOf = useAutoReplyRuleName()
  const confirmAutoReplyRuleDelete = async () => {
    const isSure = await confirmDeletion(page, {
      subject: nameOf(rule),
      message: t('autoReply.deleteConfirm'),
      confirmLabel: t('Delete'),
    })
    if (isSure) await saveOnce('auto-reply-delete', rule.id, () => rules.deleteRule(rule))
  }
  return (
    <MoreOptionsButton
      items={[
        {
          icon: pencilSimpleIcon,
          label: t('Edit'),
          onPress: () => void openAutoReplyRuleSheet(page, rules, rule),
        },
        {
          icon: rule.is_active ? pauseIcon : playIcon,
          label: t(rule.is_active ? 'customFields.deactivate' : 'customFields.activate'),
          onPress: () => void rules.setRuleActive(rule, !rule.is_active),
        },
        {
          icon: trashIcon,
          label: t('Delete'),
          isDestructive: true,
          onPress: () => void confirmAutoReplyRuleDelete(),
        },
      ]}
    />
  )
}
