import {preferences} from '#/platform/preferences'
import {service} from '#/shell/service'
import {startRouter} from '#/shell/startRouter'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

/** The start-up road: what must be there before the first page is drawn. */
export async function start(): Promise<void> {
  await preferences.load()
  await service(LanguageCubit).restore()
  startRouter()
}
