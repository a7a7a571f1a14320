import {Fetched} from '#/components/Fetched'
import type {AccountEnd} from '#/session/useAccountNotice'

/** Hardly anybody ever sees it, so that the sign-in pages do without it. */
const accountStateCard = async () => (await import('#/session/AccountStateCard')).AccountStateCard

export function AccountStateNotice({notice}: {notice: AccountEnd | undefined}) {
  if (notice === undefined) return null
  return <Fetched fetch={accountStateCard}>{Card => <Card notice={notice} />}</Fetched>
}
