import {type PlaceSearchResult, PlaceSearchService, shortestSearch} from '#/components/map/PlaceSearchService'
import type {MapPoint} from '#/platform/map/MapPoint'
import {StateHolder} from '#/state/StateHolder'

interface PlaceSearchState {
  readonly text: string
  /** The places in the list; undefined while it is closed. */
  readonly places: readonly PlaceSearchResult[] | undefined
}

const delay = 350

/** Looks places up while somebody types. An answer to an earlier text is not shown. */
export class PlaceSearchCubit extends StateHolder<PlaceSearchState> {
  #timer: ReturnType<typeof setTimeout> | undefined
  #search = 0

  constructor(private readonly service = new PlaceSearchService()) {
    super({text: '', places: undefined})
    this.own(() => clearTimeout(this.#timer))
  }

  /** `near` is called when the search begins: places around that point are the likely ones. */
  onQueryChanged(text: string, near: () => MapPoint): void {
    clearTimeout(this.#timer)
    this.emit({text})
    if (text.trim().length < shortestSearch) this.#close()
    else this.#timer = setTimeout(() => this.#runSearch(text, near()), delay)
  }

  selectPlace({name}: PlaceSearchResult): void {
    this.emit({text: name})
    this.#close()
  }

  #close(): void {
    clearTimeout(this.#timer)
    this.#search++
    this.emit({places: undefined})
  }

  async #runSearch(text: string, near: MapPoint): Promise<void> {
    const search = ++this.#search
    const places = await this.service.search(text, near)
    if (search === this.#search) this.emit({places})
  }
}
