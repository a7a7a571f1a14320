/*
 * Shows the chosen type as a tile that opens the type picker, and adds what some types bring
 * along: a hint for internal ones and a choice of sentiment for behaviour ones. A new type goes
 * through `composer.setPostType`, whereas the sentiment is a plain `composer.set`. `useCustomType`
 * finds the school's own type, if the draft has one, and that type then gives the tile its name
 * and icon.
 */
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {IconLine} from '#/components/IconLine'
import {NavigationTile} from '#/components/NavigationTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {
  currentPostTypeValue,
  isInteractiveTypeLocked,
  offeredPostTypes,
} from '#/features/announcement-composer/composerRules'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {postTypeIcon, postTypeIconKeyIcon, postTypeLabel} from '#/features/post-types/postTypeLook'
import {showPostTypePicker} from '#/features/post-types/showPostTypePicker'
import {lockIcon} from '#/icons/lockIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, usePage} from '#/state/useHolder'

/** The type of the announcement. */
export function PostTypeCard() {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const {composer, draft} = useComposer()
  const {edited} = composer
  const ownType = useCustomType()
  const isLocked = isInteractiveTypeLocked(edited)
  const openPostTypePicker = async () => {
    // The lock is checked on the tap, which is answered with a reason instead of the picker. A
    // rating or poll has its own wording, other locked types the general one.
    if (isLocked) {
      const hasAnswers = edited?.type === 'RATING' || edited?.type === 'POLL'
      return showAppSnackbar(t(hasAnswers ? 'post.type.lockedInteractive' : 'post.type.lockedType'))
    }
    // The picker calls `offer` with the types it has available, and the offer is then worked out
    // from these, the draft and the composer's context.
    const value = await showPostTypePicker(page, {
      current: currentPostTypeValue(draft),
      offer: available => offeredPostTypes(draft, available, composer.context),
    })
    if (value) composer.setPostType(value)
  }
  // While the school's own type cannot be found, for instance before the list is there, the tile
  // falls back to the look of `draft.postType`.
  return (
    <SurfaceCard padding={space.small}>
      <View style={stacked.medium}>
        <NavigationTile
          isChosen
          isLocked={isLocked}
          icon={ownType ? postTypeIconKeyIcon(ownType.icon_key) : postTypeIcon(draft.postType)}
          title={
            ownType ? localizedTextFor(ownType.name, texts.language) : postTypeLabel(draft.postType, texts)
          }
          onPress={openPostTypePicker}
        />
        {draft.postType === 'INTERNAL' ? <IconLine icon={lockIcon} text={t('post.internal.hint')} /> : null}
        {draft.postType === 'BEHAVIOR' ? <BehaviorKindChoice /> : null}
      </View>
    </SurfaceCard>
  )
}

/** The chosen type of the school's own. One that is switched off by now comes with the announcement. */
function useCustomType() {
  const {composer, draft} = useComposer()
  const {value: types} = useHolderState(composer.types)
  const id = draft.customPostTypeId
  const edited = composer.edited?.custom_post_type
  // The loaded list comes first, so its name and icon win over the copy in the announcement. That
  // copy counts only while its id is still the one in the draft; otherwise a switch to another
  // type that the list lacks would show the old one.
  return types?.custom.find(type => type.id === id) ?? (edited && edited.id === id ? edited : undefined)
}

function BehaviorKindChoice() {
  const {t} = useTexts()
  const colors = useColors()
  const {composer, draft} = useComposer()
  const kinds = [
    ['POSITIVE', t('behavior.sentiment.positive'), colors.success],
    ['NEUTRAL', t('behavior.sentiment.neutral'), colors.mutedText],
    ['NEGATIVE', t('behavior.sentiment.negative'), colors.error],
  ] as const
  // The group repeats the visible label as its `aria-label`, so that a screen reader can name the
  // pills as one set.
  return (
    <View style={{gap: space.small, padding: space.small}}>
      <Text variant="label">{t('behavior.sentiment.label')}</Text>
      <View role="group" aria-label={t('behavior.sentiment.label')} style={wrapped.small}>
        {kinds.map(([behaviorKind, label, color]) => (
          <FilterPill
            key={behaviorKind}
            label={label}
            color={color}
            isSelected={behaviorKind === draft.behaviorKind}
            onPress={() => composer.set({behaviorKind})}
          />
        ))}
      </View>
    </View>
  )
}
