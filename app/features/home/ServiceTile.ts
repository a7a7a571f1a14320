import type {IconShape} from '#/components/Icon'
import type {TileColor} from '#/components/TilePicture'
import type {PlainLocation} from '#/shell/router/Pages'
import type {TextKey} from '#/shell/texts/Texts'
import type {PageScope} from '#/state/useHolder'

/** The page that a tile opens, or a function that asks for a section or the like before. */
export type Opening = PlainLocation | ((page: PageScope) => unknown)

/** Whether it is shown, its name, its icon, the page that it opens, and its colour where it has its own. */
export type ServiceTile = readonly [
  isShown: boolean,
  label: TextKey,
  icon: IconShape,
  opens: Opening,
  color?: TileColor,
]

/** Tiles that belong together, under a title and in a colour of their own. */
export interface ServiceSection {
  readonly title: TextKey
  readonly color: TileColor
  readonly tiles: readonly ServiceTile[]
}

/** The tiles that the session may use. */
export const shownTiles = (tiles: readonly ServiceTile[]): readonly ServiceTile[] =>
  tiles.filter(([isShown]) => isShown)

/** The sections with the tiles that the session may use; those without any are left out. */
export const shownSections = (sections: readonly ServiceSection[]): readonly ServiceSection[] =>
  sections
    .map(section => ({...section, tiles: shownTiles(section.tiles)}))
    .filter(({tiles}) => tiles.length > 0)
