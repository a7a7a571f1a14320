/*
 * Edits the title and body of the draft. The title is a controlled value that goes through
 * `composer.set` on each change, while the body is left to `composer.bodyController`, so its text
 * does not pass through the draft here.
 */
import {RichBodyField} from '#/components/rich-text/RichBodyField'
import {SectionHeader} from '#/components/SectionHeader'
import {TextField} from '#/components/TextField'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {useTexts} from '#/shell/texts/useTexts'

/** The announcement's title and text. */
export function ContentCard() {
  const {t} = useTexts()
  const {composer, draft} = useComposer()
  return (
    <SectionHeader title={t('Content')}>
      <TextField
        label={t('Title')}
        isRequired
        enterKeyHint="next"
        value={draft.title}
        onChange={title => composer.set({title})}
      />
      <RichBodyField controller={composer.bodyController} label={t('Body (required)')} />
    </SectionHeader>
  )
}
