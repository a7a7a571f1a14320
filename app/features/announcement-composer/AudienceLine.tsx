import {View} from 'react-native'
import {IconLine} from '#/components/IconLine'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {reachedStudents} from '#/features/announcements/reachedStudents'
import {hourglassMediumIcon} from '#/icons/hourglassMediumIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

/** The number of people who will get the announcement, before it is sent. */
export function AudienceLine() {
  const {t} = useTexts()
  const {audience} = useComposer().lookups
  if (!audience) return null
  return (
    <View aria-live="polite" style={stacked.small}>
      <IconLine icon={usersThreeIcon} text={t('ann.audiencePreview', {count: reachedStudents(audience)})} />
      {audience.requires_approval ? (
        <IconLine icon={hourglassMediumIcon} text={t('ann.audienceNeedsApproval')} />
      ) : null}
    </View>
  )
}
