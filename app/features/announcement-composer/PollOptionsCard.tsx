/*
 * Edits the answers of a poll, or merely lists them once the edited announcement is locked. Each
 * change hands the composer a new `pollOptions` list, in which the options are told apart by a
 * numeric key and not by position or text. Adding ends at the upper limit and removing at the
 * lower one, because the buttons then disappear.
 */
import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {IconLine} from '#/components/IconLine'
import {RowName} from '#/components/rowName'
import {SectionHeader} from '#/components/SectionHeader'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {isLocked, settledText} from '#/features/announcement-composer/composerRules'
import {useComposer} from '#/features/announcement-composer/useComposer'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {circleIcon} from '#/icons/circleIcon'
import {lockIcon} from '#/icons/lockIcon'
import {minusCircleIcon} from '#/icons/minusCircleIcon'
import {plusIcon} from '#/icons/plusIcon'
import {squareIcon} from '#/icons/squareIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/**
 * An option can be removed while there are more than 2 and added while there are fewer than 10.
 * Nothing here trims or fills up a draft that arrives outside these limits.
 */
const [fewest, most] = [2, 10]

/** The answers of a vote. */
export function PollOptionsCard() {
  const {t} = useTexts()
  const {composer, draft} = useComposer()
  const {pollOptions: options, pollAllowMultiple} = draft
  // The key of the option added last in this card. Only that field takes the focus, so options
  // that were there from the start do not grab it.
  const [added, setAdded] = useState<number>()
  // Stands after the hooks, because React needs the same ones to run on each render, even if the
  // lock changes.
  if (composer.edited && isLocked(composer.edited)) return <SettledOptions edited={composer.edited} />
  const add = () => {
    // One above the highest key, not the count: if 1 is removed from the keys 0, 1 and 2, the next
    // is 3, while the count of 2 would clash with a key in use. The list must not be empty, as
    // `Math.max()` without arguments is `-Infinity`.
    const key = Math.max(...options.map(option => option.key)) + 1
    composer.set({pollOptions: [...options, {key, label: ''}]})
    setAdded(key)
  }
  // Options are matched by object identity, so an edit or removal hits just the one row even where
  // two have the same text.
  return (
    <SectionHeader title={t('poll.options.title')}>
      <View style={stacked.small}>
        {options.map((option, index) => (
          <View key={option.key} style={beside.tiny}>
            <View style={{flex: 1}}>
              <TextField
                hint={`${t('poll.options.hint')} ${index + 1}`}
                enterKeyHint="next"
                autoFocus={option.key === added}
                value={option.label}
                onChange={label =>
                  composer.set({
                    pollOptions: options.map(other => (other === option ? {...other, label} : other)),
                  })
                }
              />
            </View>
            {options.length > fewest ? (
              <RowName name={option.label || `${t('poll.options.hint')} ${index + 1}`}>
                <IconButton
                  movesAway
                  icon={minusCircleIcon}
                  label={t('Delete')}
                  onPress={() => composer.set({pollOptions: options.filter(other => other !== option)})}
                />
              </RowName>
            ) : null}
          </View>
        ))}
        {options.length < most ? (
          <Button look="plain" isFlush icon={plusIcon} label={t('poll.options.add')} onPress={add} />
        ) : null}
      </View>
      <SwitchRow
        title={t('poll.allowMultiple')}
        value={pollAllowMultiple}
        onChange={value => composer.set({pollAllowMultiple: value})}
      />
    </SectionHeader>
  )
}

function SettledOptions({edited}: {edited: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  // The answers come from the draft; `edited` only decides the wording of the line with the lock.
  const {pollOptions, pollAllowMultiple} = useComposer().draft
  // Squares mark a vote with several answers and circles one with a single answer, like checkboxes
  // and radio buttons.
  return (
    <SectionHeader title={t('poll.options.title')}>
      <View style={stacked.small}>
        {pollOptions.map(({key, label}) => (
          <View key={key} style={beside.small}>
            <Icon
              icon={pollAllowMultiple ? squareIcon : circleIcon}
              size={16}
              color={colors.asText(colors.mutedText)}
            />
            <Text grow>{label}</Text>
          </View>
        ))}
      </View>
      <IconLine icon={lockIcon} text={t(settledText(edited, 'poll.options.lockedAfterSend'))} />
    </SectionHeader>
  )
}
