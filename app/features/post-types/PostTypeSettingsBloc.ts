import type {PostTypeAudience} from '#/api/types.generated'
import type {BuiltInPostType} from '#/features/post-types/builtInPostTypes'
import type {PostTypeSettingListItems} from '#/features/post-types/operations.generated'
import {PostTypesRepository} from '#/features/post-types/PostTypesRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

export type PostTypeSetting = Pick<PostTypeSettingListItems, 'type' | 'enabled' | 'audience'>

/** Which of the staff may write which type of announcement. */
export class PostTypeSettingsBloc extends LoadingHolder<{readonly settings: readonly PostTypeSetting[]}> {
  constructor(private readonly repository = service(PostTypesRepository)) {
    super({settings: []})
  }

  loadSettings(): Promise<void> {
    return this.load('settings', () => this.repository.listPostTypeSettings())
  }

  setEnabled(type: BuiltInPostType, enabled: boolean): Promise<void> {
    return this.#save(type, {enabled}, () => this.repository.updatePostTypeSetting({type, enabled}))
  }

  setAudience(type: BuiltInPostType, audience: PostTypeAudience): Promise<void> {
    const {enabled} = settingOf(this.state.settings, type)
    return this.#save(type, {audience}, () =>
      this.repository.updatePostTypeSetting({type, enabled, audience}),
    )
  }

  /** Two quick taps on one type reach the server in their order. */
  #save(
    type: BuiltInPostType,
    change: Partial<PostTypeSetting>,
    save: () => Promise<unknown>,
  ): Promise<void> {
    const withChange = (settings: readonly PostTypeSetting[]) => [
      ...settings.filter(setting => setting.type !== type),
      {...settingOf(settings, type), ...change},
    ]
    return this.showAndSave('settings', withChange, save, type)
  }
}

/** A type without a setting is open to everybody. */
export const settingOf = (settings: readonly PostTypeSetting[], type: BuiltInPostType): PostTypeSetting =>
  settings.find(setting => setting.type === type) ?? {type, enabled: true, audience: 'ALL'}
