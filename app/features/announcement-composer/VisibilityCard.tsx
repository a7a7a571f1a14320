import {SectionHeader} from '#/components/SectionHeader'
import {SwitchRow} from '#/components/SwitchRow'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {useTexts} from '#/shell/texts/useTexts'

/** Notes on a child may stay within the school. */
export function VisibilityCard() {
  const {t} = useTexts()
  const {composer, draft} = useComposer()
  return (
    <SectionHeader title={t('notes.skills.visibleSection')}>
      <SwitchRow
        title={t('notes.skills.visibleSwitch')}
        value={draft.visibleToParents}
        onChange={visibleToParents => composer.set({visibleToParents})}
      />
    </SectionHeader>
  )
}
