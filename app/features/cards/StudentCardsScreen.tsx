import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {type StudentCardInfo, StudentCardsCubit, shortCardText} from '#/features/cards/StudentCardsCubit'
import {showCardScanSheet} from '#/features/cards/showCardScanSheet'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The cards that a student was given. */
export function StudentCardsScreen({extra: student}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const page = usePage()
  const cards = useHolder(StudentCardsCubit)
  const {user_id} = student
  useLoadingOverlay(useHolderState(cards, state => state.saving))
  useLoad(() => cards.loadCards(user_id), [user_id])
  const issue = () =>
    showCardScanSheet(page, {
      title: t('Issue a card'),
      prompt: t('Tap the new card on the phone'),
      closeOnSuccess: true,
      onScan: async ({tagId}) => {
        const entry = await cards.issueCard(user_id, tagId)
        if (entry.kind === 'success') showAppSnackbar(entry.title, 'success')
        return entry
      },
    })
  return (
    <Screen
      title={t('Student cards')}
      subtitle={studentDisplayName(student)}
      action={<Button icon={contactlessPaymentIcon} label={t('Issue a card')} onPress={() => void issue()} />}
    >
      <HolderList
        holder={cards}
        part="cards"
        gap={space.medium}
        nameOf={card => card.label || shortCardText(card.value)}
        empty={{icon: identificationBadgeIcon, message: t('No cards issued yet')}}
        row={card => <StudentCardTile card={card} />}
      />
    </Screen>
  )
}

function StudentCardTile({card}: {card: StudentCardInfo}) {
  const {t} = useTexts()
  const lastUse = useTimeAgo(card.last_used_at ?? '')
  const colors = useColors()
  const page = usePage()
  const cards = useHolder(StudentCardsCubit)
  const cancel = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Cancel card'),
      message: t('Cancel this card? It stops working immediately.'),
      confirmLabel: t('Cancel card'),
      isDestructive: true,
    })
    if (!isSure) return
    await saveOnce('card-revoke', card.id, async () => {
      await cards.revokeCard(card)
      showAppSnackbar(t('Card cancelled'))
    })
  }
  return (
    <SurfaceCard style={stacked.medium}>
      <View style={beside.medium}>
        <Icon
          icon={identificationBadgeIcon}
          color={colors.asText(card.is_active ? colors.brand : colors.mutedText)}
        />
        <View style={{flex: 1}}>
          <Text weight="medium">{card.label || shortCardText(card.value)}</Text>
          <Text variant="caption" tone="muted">
            {card.last_used_at ? `${t('Last used')}: ${lastUse}` : t('Never used')}
          </Text>
        </View>
        {card.is_active ? null : <StatusChip label={t('Cancelled')} color={colors.mutedText} />}
      </View>
      {card.is_active ? (
        <Button look="tinted" isDestructive label={t('Cancel card')} onPress={() => void cancel()} />
      ) : null}
    </SurfaceCard>
  )
}
