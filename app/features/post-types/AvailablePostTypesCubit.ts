import {type BuiltInPostType, builtInPostTypeOrder} from '#/features/post-types/builtInPostTypes'
import type {SchoolPostSubtypeFields, SchoolPostTypeFields} from '#/features/post-types/fragments.generated'
import type {PostTypeSettingListItems} from '#/features/post-types/operations.generated'
import {PostTypesRepository} from '#/features/post-types/PostTypesRepository'
import {typeNeedsSubject} from '#/features/post-types/targetScopes'
import {SessionCubit} from '#/session/SessionCubit'
import {currentUserRole, isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'
import {service} from '#/shell/service'
import {LoadableValueHolder} from '#/state/LoadableValueHolder'

/** A type of the school's own. */
export type CustomPostType = SchoolPostTypeFields
/** A subtype of one of them. */
export type CustomPostSubtype = SchoolPostSubtypeFields

export interface AvailablePostTypes {
  readonly builtIn: readonly BuiltInPostType[]
  readonly custom: readonly CustomPostType[]
}

/** The types of announcement that the signed-in person may write. */
export class AvailablePostTypesCubit extends LoadableValueHolder<AvailablePostTypes> {
  constructor(
    private readonly repository = service(PostTypesRepository),
    private readonly session = service(SessionCubit),
  ) {
    super()
  }

  /** After a failure the usual types can be written all the same. */
  protected async load(): Promise<AvailablePostTypes> {
    const [custom, settings] = await Promise.all([
      this.repository.listTypes().catch(() => []),
      this.repository.listPostTypeSettings().catch(() => []),
    ])
    return {
      builtIn: allowedPostTypes(settings, this.session.state),
      custom: custom.filter(({is_active}) => is_active),
    }
  }
}

const requiredLevels: ReadonlyMap<string, number> = new Map([
  ['GENERAL_SUPERVISORS', 3],
  ['SUPERVISORS', 2],
])

/** Leaves out types that the school has switched off, keeps for others, or has no subjects for. */
export function allowedPostTypes(
  settings: readonly Pick<PostTypeSettingListItems, 'type' | 'enabled' | 'audience'>[],
  session: SessionState,
): readonly BuiltInPostType[] {
  const level = isGeneralSupervisorSession(session) ? 3 : currentUserRole(session) === 'supervisor' ? 2 : 1
  return builtInPostTypeOrder.filter(type => {
    if (typeNeedsSubject(type) && !session.schoolManagementEnabled) return false
    const setting = settings.find(other => other.type === type)
    return !setting || (setting.enabled && (requiredLevels.get(setting.audience) ?? 1) <= level)
  })
}
