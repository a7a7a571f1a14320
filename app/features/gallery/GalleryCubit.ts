import {type GalleryItem, GalleryRepository} from '#/features/gallery/GalleryRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

export class GalleryCubit extends LoadingHolder<{readonly items: ListPage<GalleryItem>}> {
  constructor(private readonly repository = service(GalleryRepository)) {
    super({items: noPages})
  }

  loadGallery(): Promise<void> {
    return this.loadPages('items', (...page) => this.repository.fetchPage(...page))
  }
}
