import {View} from 'react-native'
import {IconLine} from '#/components/IconLine'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {reachedStudents} from '#/features/announcements/reachedStudents'
import {hourglassMediumIcon} from '#/icons/hourglassMediumIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {useTexts} from '#/shell/texts/useTexts'

/** How many will get it, before it is sent. */
export function AudienceLine() {
  const {t} = useTexts()
  const {audience} = useComposer().lookups
  if (!audience) return null
  return (
    <View aria-live="polite" style={{gap: 8}}>
      <IconLine icon={usersThreeIcon} text={t('ann.audiencePreview', {count: reachedStudents(audience)})} />
      {audience.requires_approval ? (
        <IconLine icon={hourglassMediumIcon} text={t('ann.audienceNeedsApproval')} />
      ) : null}
    </View>
  )
}
