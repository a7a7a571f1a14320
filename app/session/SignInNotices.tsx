import {Icon} from '#/components/Icon'
import {IconInfoCard} from '#/components/IconInfoCard'
import {Text} from '#/components/Text'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {timerIcon} from '#/icons/timerIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {AlertView} from '#/platform/spoken'
import type {AccountEnd} from '#/session/useAccountNotice'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface SignInNoticesProps {
  /** The account is gone: by its owner's wish, or by the school's. */
  accountEnd: AccountEnd | undefined
  /** No more codes today, or this month. */
  limitMessage?: string | undefined
}

/** Why somebody cannot sign in. */
export function SignInNotices({accountEnd, limitMessage}: SignInNoticesProps) {
  return (
    <>
      {accountEnd ? <AccountEndNotice end={accountEnd} /> : null}
      {limitMessage ? <LimitNotice text={limitMessage} /> : null}
    </>
  )
}

function AccountEndNotice({end}: {end: AccountEnd}) {
  const {t} = useTexts()
  return end === 'ACCOUNT_DELETED' ? (
    <IconInfoCard
      icon={checkCircleIcon}
      title={t('account.deleted.title')}
      subtitle={t('account.deleted.body')}
    />
  ) : (
    <IconInfoCard
      icon={userMinusIcon}
      title={t('account.deactivated.title')}
      subtitle={t('account.deactivated.body')}
    />
  )
}

function LimitNotice({text}: {text: string}) {
  const colors = useColors()
  return (
    <AlertView
      text={text}
      style={{
        flexDirection: 'row',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.error, tinted),
      }}
    >
      <Icon icon={timerIcon} size={20} color={colors.asText(colors.error)} />
      <Text variant="label" weight="regular" grow>
        {text}
      </Text>
    </AlertView>
  )
}
