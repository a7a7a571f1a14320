import type {IconShape} from '#/components/Icon'
import {builtInPostTypes} from '#/features/post-types/builtInPostTypes'
import {examIcon} from '#/icons/examIcon'
import {flagIcon} from '#/icons/flagIcon'
import {lightbulbIcon} from '#/icons/lightbulbIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {noteIcon} from '#/icons/noteIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {puzzlePieceIcon} from '#/icons/puzzlePieceIcon'
import {shapesIcon} from '#/icons/shapesIcon'
import {starIcon} from '#/icons/starIcon'
import type {TextKey, Texts} from '#/shell/texts/Texts'

/** Also the types that posts of earlier years may have. */
const looks: {readonly [type: string]: {readonly label: TextKey; readonly icon: IconShape} | undefined} = {
  ...builtInPostTypes,
  HOMEWORK: {label: 'Homework', icon: notePencilIcon},
  EXAM: {label: 'Exam', icon: examIcon},
  PROJECT: {label: 'Project', icon: shapesIcon},
  CUSTOM: {label: 'post.type.custom', icon: puzzlePieceIcon},
}

/** An unknown type is called by the server's word. */
export const postTypeLabel = (type: string, texts: Texts): string => {
  const look = looks[type]
  return look ? texts.t(look.label) : type.replaceAll('_', ' ')
}

export const postTypeIcon = (type: string): IconShape => looks[type]?.icon ?? megaphoneSimpleIcon

const ownIcons: ReadonlyMap<string, IconShape> = new Map([
  ['NOTE', noteIcon],
  ['STAR', starIcon],
  ['FLAG', flagIcon],
  ['MEGAPHONE', megaphoneSimpleIcon],
  ['LIGHTBULB', lightbulbIcon],
])

/** The icon that a school chose for a type of its own. */
export const postTypeIconKeyIcon = (key: string): IconShape => ownIcons.get(key) ?? puzzlePieceIcon
