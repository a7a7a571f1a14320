import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

/** The parents' rights: to comment, propose corrections, and keep pictures. */
export function SharingCard({settings, change, canEdit}: SettingsFormProps) {
  const {t} = useTexts()
  return (
    <SurfaceCard style={stacked.large}>
      <SwitchRow
        icon={chatsCircleIcon}
        title={t('school.allowAnnouncementComments')}
        value={settings.announcement_comments_enabled}
        onChange={isOn => change({announcement_comments_enabled: isOn})}
        isDisabled={!canEdit}
      />
      <SwitchRow
        icon={notePencilIcon}
        title={t('studentEditReq.toggle')}
        detail={t('studentEditReq.toggleHint')}
        value={settings.parent_student_edit_enabled}
        onChange={isOn => change({parent_student_edit_enabled: isOn})}
        isDisabled={!canEdit}
      />
      <SwitchRow
        icon={downloadSimpleIcon}
        title={t('school.saveToGallery.toggle')}
        detail={t('school.saveToGallery.toggleHint')}
        value={settings.save_to_gallery_enabled}
        onChange={isOn => change({save_to_gallery_enabled: isOn})}
        isDisabled={!canEdit}
      />
    </SurfaceCard>
  )
}
