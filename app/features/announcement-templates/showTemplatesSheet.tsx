/*
 * Opens a sheet of announcement templates and answers with the one the user picks. The chosen tab
 * decides which list the sheet's own cubit loads, and a press on a tile closes the sheet with that
 * template. Saving takes another path: a dialog asks whether the template is to be public, its
 * answer completes the draft, and the cubit creates the template. The sheet stays open after that,
 * on the user's own tab.
 */
import {useState} from 'react'
import {useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {openDialog, openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {HolderList} from '#/components/HolderList'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SwitchRow} from '#/components/SwitchRow'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {AnnouncementTemplateTile} from '#/features/announcement-templates/AnnouncementTemplateTile'
import {
  type AnnouncementTemplateItem,
  NotificationTemplatesCubit,
  type TemplatesTab,
} from '#/features/announcement-templates/NotificationTemplatesCubit'
import type {AnnouncementTemplateCreateInput} from '#/features/announcement-templates/operations.generated'
import {targetScopeLabel} from '#/features/announcements/targetScopeLabel'
import {postTypeLabel} from '#/features/post-types/postTypeLook'
import {bookmarkSimpleIcon} from '#/icons/bookmarkSimpleIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {type PageScope, useLoad, useOwnHolder, usePage} from '#/state/useHolder'

/** The announcement so far, to be saved as a template. */
type TemplateDraft = Omit<AnnouncementTemplateCreateInput, 'is_public'>

/** Lets the user begin with a template, or save their announcement as one. */
export const showTemplatesSheet = (
  page: PageScope,
  draft: TemplateDraft,
): Promise<AnnouncementTemplateItem | undefined> =>
  openSheet<AnnouncementTemplateItem>(page, close => (
    <AnnouncementTemplatesSheet draft={draft} onPick={close} />
  ))

interface AnnouncementTemplatesSheetProps {
  draft: TemplateDraft
  /**
   * Receives the sheet's close function, so a pick ends the sheet and becomes the answer of its
   * promise.
   */
  onPick: (template: AnnouncementTemplateItem) => void
}

function AnnouncementTemplatesSheet({draft, onPick}: AnnouncementTemplatesSheetProps) {
  const {t} = useTexts()
  const page = usePage()
  const {height} = useWindowDimensions()
  const templates = useOwnHolder(() => new NotificationTemplatesCubit())
  const [tab, setTab] = useState<TemplatesTab>('mine')
  // The tab is the dependency here, so a switch loads the other list, whether the user made it or
  // a finished save did.
  useLoad(() => templates.loadTemplates(tab), [tab])

  // The draft lacks only is_public, which is why the dialog has to come before the save.
  const saveDraftAsTemplate = async () => {
    const answer = await openDialog<{isPublic: boolean}>(page, close => (
      <SaveAsTemplateDialog draft={draft} onClose={close} />
    ))
    // Only a missing answer stops here. Choosing to save with the switch off gives {isPublic:
    // false}, which is still an object, and so goes on to create a template with is_public false.
    if (!answer) return
    await saveOnce('template-save', undefined, async () => {
      // Has to come first: when it throws, neither the change of tab nor the success message
      // follows.
      await templates.create({...draft, is_public: answer.isPublic})
      // The new template is the user's own even when it is public, so this is the tab on which to
      // look for it.
      setTab('mine')
      showAppSnackbar(t('notif.tpl.saved'), 'success')
    })
  }
  // The height is fixed at seven tenths of the window, 560 for a window of 800, and the list takes
  // what the other rows leave of it. Creators are named on the school tab alone. A draft with an
  // empty title cannot be saved as a template.
  return (
    <View style={{flexShrink: 1, height: height * 0.7, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('notif.tpl.title')}
      </Text>
      <SegmentedChoice
        label={t('notif.tpl.title')}
        options={[
          {value: 'mine', label: t('notif.tpl.mine')},
          {value: 'school', label: t('notif.tpl.school')},
        ]}
        value={tab}
        onChange={setTab}
      />
      <View style={{flex: 1}}>
        <HolderList
          holder={templates}
          part="templates"
          isInSheet="aboveButtons"
          rowHeight={96}
          empty={{icon: bookmarkSimpleIcon, message: t('notif.tpl.empty')}}
          row={template => (
            <AnnouncementTemplateTile
              template={template}
              hasCreator={tab === 'school'}
              onPress={() => onPick(template)}
              onDelete={() => templates.delete(template.id)}
            />
          )}
        />
      </View>
      <Button
        isWide
        look="tinted"
        icon={bookmarkSimpleIcon}
        label={t('notif.tpl.save')}
        isDisabled={draft.title === ''}
        onPress={() => void saveDraftAsTemplate()}
      />
    </View>
  )
}

interface SaveAsTemplateDialogProps {
  draft: TemplateDraft
  /**
   * Called with nothing for a cancel and with an object for a save; the caller tells the two apart
   * by that alone.
   */
  onClose: (answer?: {isPublic: boolean}) => void
}

function SaveAsTemplateDialog({draft, onClose}: SaveAsTemplateDialogProps) {
  const texts = useTexts()
  const {t} = texts
  // Starts switched off, so sharing a template takes a deliberate step.
  const [isPublic, setIsPublic] = useState(false)
  return (
    <View style={stacked.large}>
      <Text role="heading" variant="title">
        {t('notif.tpl.save')}
      </Text>
      <View style={stacked.tiny}>
        <Text weight="medium">{draft.title}</Text>
        <Text variant="caption" tone="muted">
          {`${postTypeLabel(draft.type, texts)} · ${targetScopeLabel(draft.target_scope, texts)}`}
        </Text>
      </View>
      <SwitchRow title={t('notif.tpl.publicSwitch')} value={isPublic} onChange={setIsPublic} />
      <View style={[columns.small, {justifyContent: 'flex-end', flexWrap: 'wrap'}]}>
        <Button look="plain" label={t('Cancel')} onPress={() => onClose()} />
        <Button label={t('notif.tpl.save')} onPress={() => onClose({isPublic})} />
      </View>
    </View>
  )
}
