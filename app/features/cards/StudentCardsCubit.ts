import {isolatedText} from '#/components/format/isolatedText'
import type {StudentCredentialFields} from '#/features/cards/fragments.generated'
import {StudentCardsRepository} from '#/features/cards/StudentCardsRepository'
import {type CardScanLogEntry, scanOutcomeText} from '#/features/cards/scanLog'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A card that a student has, or had. */
export type StudentCardInfo = StudentCredentialFields

/** One student's cards. */
export class StudentCardsCubit extends LoadingHolder<{readonly cards: readonly StudentCardInfo[]}> {
  constructor(private readonly repository = service(StudentCardsRepository)) {
    super({cards: []})
  }

  loadCards(studentUserId: string) {
    return this.load('cards', () => this.repository.listCards(studentUserId), studentUserId)
  }

  revokeCard({id}: StudentCardInfo) {
    return this.remove(() => this.repository.revokeCard(id), 'cards')
  }

  /** Gives the student a new card, and says how that went. */
  async issueCard(studentUserId: string, value: string): Promise<CardScanLogEntry> {
    const {outcome, student_user_id: owner} = await this.repository.resolveCard(value)
    if (outcome === 'OK') {
      const isOwn = owner === studentUserId
      // The card may have been issued by a request whose answer was lost.
      if (isOwn) void this.reload('cards')
      const title = isOwn
        ? 'This card is already issued to this student'
        : 'This card is already assigned to another student'
      return {title: translate(title), kind: 'failure'}
    }
    if (outcome === 'RANDOM_UID' || outcome === 'INVALID_VALUE')
      return {title: scanOutcomeText(outcome), kind: 'failure'}
    const card = await this.repository.issueCard(studentUserId, value)
    this.emit({cards: [card, ...this.state.cards]})
    void this.reload('cards')
    return {title: translate('Card issued'), detail: shortCardText(card.value), kind: 'success'}
  }
}

/** Both ends of a long number. */
export const shortCardText = (value: string): string =>
  isolatedText(value.length > 8 ? `${value.slice(0, 8)}…${value.slice(-4)}` : value)
