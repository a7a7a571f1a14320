import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {UsersRepository} from '#/school/users/UsersRepository'
import {AppException, isRefusal, mayHaveArrived} from '#/session/AppException'
import {fullNameOf} from '#/session/fullNameOf'
import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

/** A request's own record of who has decided on it. */
interface Decision {
  readonly status: string | null
  readonly by: string | null | undefined
  readonly at: string | null
  /** The message for a user who was too late. */
  readonly text: TextKey
}

/**
 * Saves a user's decision on a request. When that fails, the request itself says who has decided: the user, whose
 * answer was lost, or a colleague who was quicker, of whom the user is told.
 */
export async function decideOnce(
  status: string,
  save: () => Promise<unknown>,
  readDecision: () => Promise<Decision | undefined>,
): Promise<void> {
  try {
    await save()
  } catch (error) {
    const made = isRefusal(error) || mayHaveArrived(error) ? await readDecision() : undefined
    if (!made || made.status === 'PENDING') throw error
    const isOwn = made.by === service(SessionCubit).state.user?.id
    if (!isOwn || made.status !== status) throw new AppException(await textOf(made))
  }
}

/** The message with the colleague and the time, as far as they are known. */
async function textOf({by, at, text}: Decision): Promise<string> {
  const colleague =
    by &&
    (await service(UsersRepository)
      .getSchoolUser(by)
      .catch(() => undefined))
  const details = [
    colleague && fullNameOf(colleague),
    at && formatRelativeTimeText(at, schoolNow(), service(LanguageCubit).state),
  ].filter(Boolean)
  return details.length > 0 ? `${translate(text)}: ${details.join(' · ')}` : translate(text)
}
