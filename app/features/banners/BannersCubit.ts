import type {BannerAudience} from '#/api/types.generated'
import {BannersRepository, type HomeBanner} from '#/features/banners/BannersRepository'
import {service} from '#/shell/service'
import {inOrder} from '#/state/inOrder'
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

/** The banners on the home of one audience. */
export class BannersCubit extends LoadingHolder<{readonly banners: readonly HomeBanner[]}> {
  constructor(
    readonly audience: BannerAudience = 'STAFF',
    private readonly repository = service(BannersRepository),
  ) {
    super({banners: []})
  }

  loadBanners({includeInactive = false} = {}) {
    const input = {audience: this.audience, include_inactive: includeInactive}
    return this.load('banners', () => this.repository.list(input))
  }

  create(image_file_id: string) {
    return this.change(() => this.repository.create({audience: this.audience, image_file_id}), 'banners')
  }

  setActive({id}: HomeBanner, is_active: boolean) {
    return this.change(() => this.repository.update({id, is_active}), 'banners')
  }

  replaceImage({id}: HomeBanner, image_file_id: string) {
    return this.change(() => this.repository.update({id, image_file_id}), 'banners')
  }

  delete({id}: HomeBanner) {
    return this.remove(() => this.repository.delete(id), 'banners')
  }

  reorder(from: number, to: number) {
    const ordered_ids = moved(this.state.banners, from, to).map(({id}) => id)
    return this.showAndSave(
      'banners',
      banners => inOrder(banners, ordered_ids, ({id}) => id),
      () => this.repository.reorder({audience: this.audience, ordered_ids}),
    )
  }
}

export const activeBannerImageIds = (banners: readonly HomeBanner[]): readonly string[] =>
  banners.filter(({is_active}) => is_active).map(({image_file_id}) => image_file_id)
