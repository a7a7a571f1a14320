/*
 * Lets the author choose one of the active subtypes, or none, from a sheet. The names are put into
 * the current language once, for both the sheet and the field, while the draft holds only the id.
 */
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {SelectionField} from '#/components/SelectionField'
import {SurfaceCard} from '#/components/SurfaceCard'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {activeCustomSubtypes} from '#/features/announcement-composer/composerRules'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {tagIcon} from '#/icons/tagIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolderState, usePage} from '#/state/useHolder'

/** The subtype, where the school has given its own type some. */
export function PostSubtypeCard() {
  const {t, language} = useTexts()
  const page = usePage()
  const {composer, draft} = useComposer()
  const {value: types} = useHolderState(composer.types)
  const subtypes = activeCustomSubtypes(draft, types?.custom).map(({id, name}) => ({
    id,
    name: localizedTextFor(name, language),
  }))
  const choose = async () => {
    const none = {id: '', name: t('post.customSubtype.none')}
    const chosen = await showIconChoiceSheet(page, {
      title: t('post.customSubtype'),
      icon: tagIcon,
      options: [none, ...subtypes],
      chosenId: draft.customPostSubtypeId ?? '',
    })
    // No result leaves the draft alone, which is not the same as picking `none`: that is an option
    // like the others, and it clears the subtype.
    if (chosen) composer.set({customPostSubtypeId: chosen.id || undefined})
  }
  // An id that is not among the active subtypes finds no name, so the field shows its hint
  // although the draft still holds that id.
  return (
    <SurfaceCard padding={space.large}>
      <SelectionField
        label={t('post.customSubtype')}
        icon={tagIcon}
        hint={t('post.customSubtype.none')}
        value={subtypes.find(({id}) => id === draft.customPostSubtypeId)?.name}
        onPress={choose}
      />
    </SurfaceCard>
  )
}
