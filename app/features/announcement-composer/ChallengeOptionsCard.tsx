import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {IconLine} from '#/components/IconLine'
import {SectionHeader} from '#/components/SectionHeader'
import {Stepper} from '#/components/Stepper'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {isLocked, settledText} from '#/features/announcement-composer/composerRules'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {challengeIconEmoji, challengeIcons} from '#/features/announcements/challengeIcons'
import {giftIcon} from '#/icons/giftIcon'
import {lockIcon} from '#/icons/lockIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'

const words = Object.keys(challengeIcons) as (keyof typeof challengeIcons)[]

/** The points and the reward of a challenge. */
export function ChallengeOptionsCard() {
  const {t} = useTexts()
  const {composer, draft} = useComposer()
  const {challengeMaxPoints: points, challengeIcon, challengeReward, challengeActive} = draft
  const {edited} = composer
  const isSettled = isLocked(edited)
  return (
    <SectionHeader title={t('challenge.card.title')}>
      <View style={stacked.tiny}>
        <View style={{flexDirection: 'row', alignItems: 'center'}}>
          <Text grow>{t('challenge.maxPoints')}</Text>
          <Stepper
            label={t('challenge.maxPoints')}
            value={points}
            from={1}
            to={10}
            isDisabled={isSettled}
            onChange={value => composer.set({challengeMaxPoints: value})}
          />
        </View>
        <Text numberOfLines={1} isRoomFixed aria-hidden>
          {challengeIconEmoji(challengeIcon).repeat(points)}
        </Text>
      </View>
      <View style={stacked.small}>
        <Text variant="label">{t('challenge.icon')}</Text>
        <View style={wrapped.small}>
          {words.map(word => (
            <FilterPill
              key={word}
              label={`${challengeIcons[word].emoji} ${t(challengeIcons[word].label)}`}
              isSelected={word === challengeIcon}
              isDisabled={isSettled}
              onPress={() => composer.set({challengeIcon: word})}
            />
          ))}
        </View>
      </View>
      <TextField
        label={t('challenge.reward')}
        icon={giftIcon}
        maxLength={500}
        value={challengeReward}
        onChange={text => composer.set({challengeReward: text})}
      />
      <SwitchRow
        title={t('challenge.active')}
        value={challengeActive}
        onChange={value => composer.set({challengeActive: value})}
      />
      {edited && isSettled ? (
        <IconLine icon={lockIcon} text={t(settledText(edited, 'challenge.lockedAfterSend'))} />
      ) : null}
    </SectionHeader>
  )
}
