import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {UsersRepository} from '#/school/users/UsersRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

/** Tells whoever comes second who has reviewed it, and when, as far as that is known. */
export async function reviewedText(
  isReviewed: TextKey,
  userId: string | null | undefined,
  time: string | null | undefined,
): Promise<string> {
  const colleague =
    userId &&
    (await service(UsersRepository)
      .getSchoolUser(userId)
      .catch(() => undefined))
  const details = [
    colleague && fullNameOf(colleague),
    time && formatRelativeTimeText(time, schoolNow(), service(LanguageCubit).state),
  ].filter(Boolean)
  return details.length > 0 ? `${translate(isReviewed)}: ${details.join(' · ')}` : translate(isReviewed)
}
