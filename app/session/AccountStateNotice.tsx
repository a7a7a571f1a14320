import {IconInfoCard} from '#/components/IconInfoCard'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import type {AccountEnd} from '#/session/useAccountNotice'
import {useTexts} from '#/shell/texts/useTexts'

/** Says that the account is gone: by its owner's wish, or by the school's. */
export function AccountStateNotice({notice}: {notice: AccountEnd | undefined}) {
  const {t} = useTexts()
  if (notice === undefined) return null
  if (notice === 'ACCOUNT_DELETED') {
    return (
      <IconInfoCard
        icon={checkCircleIcon}
        title={t('account.deleted.title')}
        subtitle={t('account.deleted.body')}
      />
    )
  }
  return (
    <IconInfoCard
      icon={userMinusIcon}
      title={t('account.deactivated.title')}
      subtitle={t('account.deactivated.body')}
    />
  )
}
