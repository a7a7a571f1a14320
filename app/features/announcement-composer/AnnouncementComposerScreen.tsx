import {type ComponentType, useContext, useEffect} from 'react'
import {View} from 'react-native'
import {FormScreen} from '#/components/FormScreen'
import {FormSubmit} from '#/components/FormSubmit'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar, showFieldWarning} from '#/components/floating/snackbar'
import {IconButton} from '#/components/IconButton'
import {Resuming} from '#/components/Resuming'
import {useSaving} from '#/components/useSaving'
import {
  AnnouncementComposerCubit,
  unsentAnnouncements,
} from '#/features/announcement-composer/AnnouncementComposerCubit'
import {AssessmentKindCard} from '#/features/announcement-composer/AssessmentKindCard'
import {AttachmentsCard} from '#/features/announcement-composer/AttachmentsCard'
import {ChallengeOptionsCard} from '#/features/announcement-composer/ChallengeOptionsCard'
import {CommentsCard} from '#/features/announcement-composer/CommentsCard'
import {ContentCard} from '#/features/announcement-composer/ContentCard'
import {resendAvailable} from '#/features/announcement-composer/composerRequests'
import {activeCustomSubtypes, isLocked} from '#/features/announcement-composer/composerRules'
import type {ComposerPresets, Unavailable} from '#/features/announcement-composer/composerStart'
import type {AnnouncementComposerState} from '#/features/announcement-composer/composerState'
import {DatePlaceCard} from '#/features/announcement-composer/DatePlaceCard'
import {PollOptionsCard} from '#/features/announcement-composer/PollOptionsCard'
import {PostSubtypeCard} from '#/features/announcement-composer/PostSubtypeCard'
import {PostTypeCard} from '#/features/announcement-composer/PostTypeCard'
import {SettingsCard} from '#/features/announcement-composer/SettingsCard'
import {SubjectCard} from '#/features/announcement-composer/SubjectCard'
import {showSentConfirmation} from '#/features/announcement-composer/showSentConfirmation'
import {TargetScopeCard} from '#/features/announcement-composer/TargetScopeCard'
import {Composer} from '#/features/announcement-composer/useComposer'
import {VisibilityCard} from '#/features/announcement-composer/VisibilityCard'
import {showTemplatesSheet} from '#/features/announcement-templates/showTemplatesSheet'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {commentsSectionShown} from '#/features/announcements/postRights'
import {reachedStudents} from '#/features/announcements/reachedStudents'
import {showOnThisDaySheet} from '#/features/announcements/showOnThisDaySheet'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {bookmarkSimpleIcon} from '#/icons/bookmarkSimpleIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {listDashesIcon} from '#/icons/listDashesIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import {Motion} from '#/platform/motion'
import {isBusy} from '#/school/files/AttachmentUploadCubit'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey, Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The page's argument: an announcement to change, or the known fields of a new one. */
export type ComposerArguments = ComposerPresets & {readonly notification?: AnnouncementDetails | undefined}

export function AnnouncementComposerScreen({extra = {}}: ScreenProps<ComposerArguments | undefined>) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const leave = useLeavePage()
  const session = useSession()
  const {notification: edited, ...presets} = extra
  const {resumedKey} = useContext(Resuming)
  const composer = useHolder(
    AnnouncementComposerCubit,
    () => new AnnouncementComposerCubit(edited, presets, resumedKey),
  )
  const {draft, saving: isCovered} = useHolderState(composer)
  const {value: types} = useHolderState(composer.types)
  const {drafts} = useHolderState(composer.attachments)
  useHolderState(composer.bodyController, () => composer.hasChanges)
  useLoadingOverlay(isCovered)
  const {add, ...saving} = useSaving(['announcement-save', edited?.id], composer.unsent, draft, {
    isNew: !edited,
    list: () => composer.listSent(),
    describe: post => [post.title, targetSummaryLabel(post, texts)],
    isSame: post => composer.isSame(post),
  })
  // Other pages open this one for a note or an assessment, which the school may keep for its management.
  useEffect(() => {
    if (types && !edited && !composer.mayWriteType) showAppSnackbar(t('post.type.notYours'), 'warning')
  }, [types])

  const toNobody = {
    title: t('composer.nobody.title'),
    message: t('composer.nobody.body'),
    confirmLabel: t('Send'),
  }
  const tooLate = {
    title: t('notif.edit.tooLate'),
    message: t('notif.edit.tooLateBody'),
    confirmLabel: t('ann.edit.resendSwitch'),
    cancelLabel: t('No'),
  }
  const submitAnnouncement = async () => {
    const {problem} = composer
    if (problem) return showFieldWarning(fieldOf(problem, draft, texts), t(problem))
    const {audience} = composer.lookups.state
    const hasNobody = !edited && !!audience && reachedStudents(audience) === 0
    const isWanted = !hasNobody || (await showConfirmDialog(page, toNobody))
    if (!isWanted) return
    const sent = await composer.save(add)
    if (drafts.some(({status}) => status === 'failed')) showAppSnackbar(t('notif.attach.leftOut'), 'warning')
    const isTooLate = sent && edited && !edited.is_sent && resendAvailable(draft, sent)
    // Somebody who has gone back meanwhile stays on the other page.
    if (composer.isClosed) return isTooLate && showAppSnackbar(tooLate.title, 'warning')
    if (isTooLate && (await showConfirmDialog(page, tooLate))) await composer.notifyAgain(sent.id)
    // Where the earlier try had arrived, later changes were not sent, and its writer is told so.
    if (!saving.isAdded()) {
      await showSentConfirmation(page, t(edited || !sent ? 'notif.edit.saved' : sentText(sent)))
    }
    leave()
  }
  const beginnings = edited
    ? undefined
    : {
        unsent: unsentAnnouncements,
        place: undefined,
        present: composer.unsent,
        isUploading: isBusy({drafts}),
      }
  const {postType: type} = draft
  const isSettled = isLocked(edited)
  const cards: readonly (readonly [name: string, Card: ComponentType, isShown: boolean])[] = [
    ['type', PostTypeCard, true],
    ['subtype', PostSubtypeCard, activeCustomSubtypes(draft, types?.custom).length > 0],
    ['subject', SubjectCard, session.schoolManagementEnabled && !isSettled],
    ['kind', AssessmentKindCard, type === 'ASSESSMENT' && !isSettled],
    ['audience', TargetScopeCard, true],
    ['date', DatePlaceCard, true],
    ['content', ContentCard, true],
    ['visibility', VisibilityCard, type === 'NOTES_SKILLS'],
    ['poll', PollOptionsCard, type === 'POLL'],
    ['challenge', ChallengeOptionsCard, type === 'POINTS_CHALLENGE'],
    ['attachments', AttachmentsCard, true],
    ['comments', CommentsCard, commentsSectionShown(type, session)],
    ['settings', SettingsCard, true],
  ]
  return (
    <Composer value={composer}>
      <FormScreen
        title={t(edited ? 'notif.edit.title' : 'Create Notification')}
        actions={edited ? null : <StartFromActions composer={composer} />}
        form={{...saving, hasChanges: composer.hasChanges, beginnings}}
        onSave={submitAnnouncement}
        saveLabel={t(edited ? 'notif.edit.save' : 'ann.send')}
        {...(!edited && {saveIcon: paperPlaneTiltIcon})}
      >
        {/* Nobody sends to a whole school by Enter. */}
        <FormSubmit value={undefined}>
          {cards.map(([name, Card, isShown], index) =>
            isShown ? (
              <Motion
                key={name}
                shown
                from="near"
                enter={entrance}
                leave={0}
                delay={Math.min(index * 40, 350)}
              >
                <Card />
              </Motion>
            ) : null,
          )}
        </FormSubmit>
      </FormScreen>
    </Composer>
  )
}

/** The label of the field in which a problem can be mended. Problems without a field are told at the page's foot. */
function fieldOf(problem: TextKey, {pollOptions}: AnnouncementComposerState, {t}: Texts): string {
  if (problem === 'poll.options.required') {
    return `${t('poll.options.hint')} ${pollOptions.findIndex(({label}) => !label.trim()) + 1}`
  }
  const field = problemFields[problem]
  return field ? t(field) : ''
}

const problemFields: {readonly [problem in TextKey]?: TextKey} = {
  'Title is required': 'Title',
  'composer.subject.required': 'Select a subject',
  'Select a subject': 'Select a subject',
  'Select section': 'Select section',
  'notif.selectTrip': 'notif.selectTrip',
  'notif.warningNeedsStudent': 'composer.students.pick',
  'composer.assessment.needsDate': 'post.date',
  'ann.schedule.needsTime': 'Scheduled',
  'ann.schedule.past': 'Scheduled',
}

/** Says whether parents have the announcement by now. */
const sentText = ({approval_status, is_sent}: AnnouncementDetails) =>
  approval_status ? 'notif.sent.awaitsApproval' : is_sent ? 'Notification created' : 'notif.sent.later'

/** Otherwise the title would not fit beside the buttons. */
const closer = -6

const entrance = 350

const messages = {type: 'notif.tpl.typeUnavailable', scope: 'notif.tpl.scopeUnavailable'} as const

/** Templates and earlier announcements to begin with. */
function StartFromActions({composer}: {composer: AnnouncementComposerCubit}) {
  const {t} = useTexts()
  const page = usePage()
  const isTeacher = isCurrentUserTeacher(useSession())
  const tell = (unavailable: Unavailable, applied: 'notif.tpl.applied' | 'notif.onThisDay.applied') =>
    unavailable ? showAppSnackbar(t(messages[unavailable]), 'warning') : showAppSnackbar(t(applied))

  /** Asks before a written text is replaced. */
  const mayReplace = async (isEmpty: boolean) =>
    isEmpty ||
    (await showConfirmDialog(page, {
      title: t('composer.replace.title'),
      message: t('composer.replace.body'),
      confirmLabel: t('composer.replace.confirm'),
      isDestructive: true,
    }))

  const openComposerTemplates = async () => {
    const {title, postType: type, targetScope: target_scope} = composer.state.draft
    const draft = {title: title.trim(), body: composer.bodyController.toMarkup(), type, target_scope}
    const template = await showTemplatesSheet(page, draft)
    if (template && (await mayReplace(!composer.hasText)) && !composer.isClosed) {
      tell(composer.applyTemplate(template), 'notif.tpl.applied')
    }
  }
  const openComposerOnThisDay = async () => {
    const post = await showOnThisDaySheet(page)
    const isEmpty = !composer.hasText && composer.attachments.state.drafts.length === 0
    if (post && (await mayReplace(isEmpty)) && !composer.isClosed) {
      tell(composer.applyPastAnnouncement(post), 'notif.onThisDay.applied')
    }
  }
  const openList = () =>
    void service(Router).push(isTeacher ? '/teacher/announcements' : '/supervisor/announcements')
  return (
    <View style={{flexDirection: 'row'}}>
      <IconButton icon={bookmarkSimpleIcon} label={t('notif.tpl.title')} onPress={openComposerTemplates} />
      <View style={{marginHorizontal: closer}}>
        <IconButton
          icon={clockCounterClockwiseIcon}
          label={t('notif.onThisDay.title')}
          onPress={openComposerOnThisDay}
        />
      </View>
      <IconButton icon={listDashesIcon} label={t('ann.title')} onPress={openList} />
    </View>
  )
}
