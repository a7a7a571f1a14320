import {ScrollView, View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import type {IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {AvailablePostTypesCubit} from '#/features/post-types/AvailablePostTypesCubit'
import {builtInPostTypes, type PostTypeGroup, postTypeGroups} from '#/features/post-types/builtInPostTypes'
import {postTypeIconKeyIcon} from '#/features/post-types/postTypeLook'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useOwnHolder} from '#/state/useHolder'

const groupColors = {
  academic: 'brand',
  event: 'success',
  prompt: 'warmAccent',
  behavior: 'indigo',
  warning: 'error',
  internal: 'mutedText',
} as const satisfies {readonly [group in PostTypeGroup]: string}

interface PostTypeTile {
  /** A built-in type's word; "CUSTOM:" and the id for one of the school's own. */
  readonly value: string
  readonly label: string
  readonly icon: IconShape
  readonly group: PostTypeGroup
}

/** Lets the user say what kind of announcement they want to write; undefined when the sheet is left. */
export const showPostTypePicker = (page: PageScope): Promise<string | undefined> =>
  openSheet<string>(page, close => <PostTypePickerSheet onPick={close} />)

function PostTypePickerSheet({onPick}: {onPick: (value: string) => void}) {
  const {t, language} = useTexts()
  const {value: types} = useHolderState(useOwnHolder(() => new AvailablePostTypesCubit()))
  const tiles: readonly PostTypeTile[] = types
    ? [
        ...types.builtIn.map(type => ({
          ...builtInPostTypes[type],
          value: type,
          label: t(builtInPostTypes[type].label),
        })),
        ...types.custom.map(({id, name, icon_key}) => ({
          value: `CUSTOM:${id}`,
          label: localizedTextFor(name, language),
          icon: postTypeIconKeyIcon(icon_key),
          group: 'academic' as const,
        })),
      ]
    : []
  return (
    <View style={{flexShrink: 1, gap: 16}}>
      <Text role="heading" variant="title">
        {t('post.type.picker.title')}
      </Text>
      <ScrollView
        style={{flexGrow: 0}}
        contentContainerStyle={{minHeight: 320, flexDirection: 'row', flexWrap: 'wrap', rowGap: 8}}
      >
        {types ? null : <Spinner size={32} />}
        {postTypeGroups.flatMap(group =>
          tiles
            .filter(tile => tile.group === group)
            .map(tile => (
              <PostTypeTileView key={tile.value} tile={tile} onPress={() => onPick(tile.value)} />
            )),
        )}
      </ScrollView>
    </View>
  )
}

function PostTypeTileView({tile, onPress}: {tile: PostTypeTile; onPress: () => void}) {
  const colors = useColors()
  return (
    <Pressable
      label={tile.label}
      onPress={onPress}
      style={{
        width: '25%',
        alignItems: 'center',
        gap: 6,
        paddingVertical: 8,
        paddingHorizontal: 2,
        borderRadius: 16,
      }}
    >
      <TilePicture icon={tile.icon} color={colors[groupColors[tile.group]]} />
      <Text size={12} weight="medium" align="center" numberOfLines={2}>
        {tile.label}
      </Text>
    </Pressable>
  )
}
