import {useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {FittingText} from '#/components/FittingText'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import type {IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Spinner} from '#/components/Spinner'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {type AvailablePostTypes, AvailablePostTypesCubit} from '#/features/post-types/AvailablePostTypesCubit'
import {
  builtInPostTypeOrder,
  builtInPostTypes,
  type PostTypeGroup,
  postTypeGroups,
} from '#/features/post-types/builtInPostTypes'
import {customPostTypeKey} from '#/features/post-types/customPostTypeKey'
import {postTypeIconKeyIcon} from '#/features/post-types/postTypeLook'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {Motion} from '#/platform/motion'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'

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

interface PostTypePickerOptions {
  /** The present type, which is marked. */
  current?: string
  /** The offered types; without them, those that the user may write. */
  types?: AvailablePostTypes
  /** Picks among the types that the user may write; all unless told otherwise. */
  offer?: (available: readonly string[]) => readonly string[]
}

/** Lets the user choose the type of an announcement; undefined when the sheet is left. */
export const showPostTypePicker = (
  page: PageScope,
  options: PostTypePickerOptions = {},
): Promise<string | undefined> =>
  openSheet<string>(page, close =>
    options.types ? (
      <PostTypePickerSheet {...options} onPick={close} />
    ) : (
      <OwnPostTypePickerSheet {...options} onPick={close} />
    ),
  )

interface PostTypePickerSheetProps extends PostTypePickerOptions {
  onPick: (value: string) => void
}

function OwnPostTypePickerSheet(props: PostTypePickerSheetProps) {
  const types = useOwnHolder(() => new AvailablePostTypesCubit())
  const {value} = useHolderState(types)
  useLoad(() => types.reload())
  return <PostTypePickerSheet {...props} {...(value && {types: value})} />
}

function PostTypePickerSheet({
  current,
  types,
  offer = available => available,
  onPick,
}: PostTypePickerSheetProps) {
  const {t, language} = useTexts()
  const columns = useIsTextLarge() ? 3 : 4
  // A small phone's width, until the sheet has been measured.
  const [width, setWidth] = useState(320)
  const offered = types && offer([...types.builtIn, ...types.custom.map(({id}) => customPostTypeKey(id))])
  const tiles: readonly PostTypeTile[] = types
    ? [
        ...builtInPostTypeOrder.map(type => ({
          ...builtInPostTypes[type],
          value: type,
          label: t(builtInPostTypes[type].label),
        })),
        ...types.custom.map(({id, name, icon_key}) => ({
          value: customPostTypeKey(id),
          label: localizedTextFor(name, language),
          icon: postTypeIconKeyIcon(icon_key),
          group: 'academic' as const,
        })),
      ].filter(({value}) => offered?.includes(value))
    : []
  const inGroups = postTypeGroups.flatMap(group => tiles.filter(tile => tile.group === group))
  const usualLabels = inGroups.filter(({value}) => value in builtInPostTypes).map(({label}) => label)
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <Text role="heading" variant="title">
        {t('post.type.picker.title')}
      </Text>
      <SheetScroll
        onLayout={({nativeEvent}) => setWidth(nativeEvent.layout.width)}
        contentContainerStyle={{minHeight: 320, flexDirection: 'row', flexWrap: 'wrap', rowGap: space.small}}
      >
        {types ? null : (
          <View style={{width: '100%', alignItems: 'center', justifyContent: 'center'}}>
            <Spinner size={32} />
          </View>
        )}
        {types && tiles.length === 0 ? (
          <View style={{width: '100%'}}>
            <EmptyListView icon={megaphoneSimpleIcon} message={t('post.type.picker.empty')} />
          </View>
        ) : null}
        {inGroups.map((tile, index) => (
          <Motion
            key={tile.value}
            shown
            from="near"
            enter={250}
            leave={0}
            // From the corner on, one diagonal after the other.
            delay={Math.min((Math.floor(index / columns) + (index % columns)) * 40, 300)}
            style={{width: `${Math.floor(100 / columns)}%`}}
          >
            <PostTypeTileView
              tile={tile}
              labels={usualLabels}
              width={width / columns}
              isChosen={tile.value === current}
              onPress={() => onPick(tile.value)}
            />
          </Motion>
        ))}
      </SheetScroll>
    </View>
  )
}

/** Between a tile's edge and its label. */
const inset = 2

interface PostTypeTileViewProps {
  tile: PostTypeTile
  /** The names of the built-in types. The school's own may be longer. */
  labels: readonly string[]
  width: number
  isChosen: boolean
  onPress: () => void
}

function PostTypeTileView({tile, labels, width, isChosen, onPress}: PostTypeTileViewProps) {
  const colors = useColors()
  return (
    <Pressable
      label={tile.label}
      isChosen={isChosen}
      onPress={onPress}
      style={{
        alignItems: 'center',
        gap: space.tight,
        paddingVertical: space.small,
        paddingHorizontal: inset,
        borderRadius: corners.large,
        backgroundColor: isChosen ? withOpacity(colors.brand, tinted) : 'transparent',
      }}
    >
      <TilePicture icon={tile.icon} color={colors[groupColors[tile.group]]} />
      <FittingText
        text={tile.label}
        among={[tile.label, ...labels]}
        room={width - 2 * inset - 1}
        size={12}
        weight="medium"
        align="center"
        numberOfLines={3}
        isRoomFixed={false}
      />
    </Pressable>
  )
}
