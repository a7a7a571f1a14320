/*
 * Offers the comment modes as a row of pills, reading the chosen one from the composer's draft and
 * writing a tap straight back to it. The moderated mode is left out while the draft targets
 * students, so a student draft that still holds `MODERATED` shows no pill as selected.
 */
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {SectionHeader} from '#/components/SectionHeader'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'

/** Whether parents may comment on the announcement. */
export function CommentsCard() {
  const {t} = useTexts()
  const {composer, draft} = useComposer()
  const modes = [
    {mode: 'OPEN', label: t('ann.comments.open')},
    ...(draft.targetScope === 'STUDENT'
      ? []
      : [{mode: 'MODERATED', label: t('ann.comments.moderated')} as const]),
    {mode: 'CLOSED', label: t('ann.comments.closed')},
  ] as const
  return (
    <SectionHeader title={t('notif.comments')}>
      <View style={wrapped.small}>
        {modes.map(({mode, label}) => (
          <FilterPill
            key={mode}
            label={label}
            isSelected={draft.commentsMode === mode}
            onPress={() => composer.set({commentsMode: mode})}
          />
        ))}
      </View>
    </SectionHeader>
  )
}
