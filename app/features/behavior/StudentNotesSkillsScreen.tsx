import {View} from 'react-native'
import {Button} from '#/components/Button'
import {HolderList} from '#/components/HolderList'
import {MarkupTextView} from '#/components/rich-text/MarkupTextView'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {type AnnouncementDetails, bodyFor, titleFor} from '#/features/announcements/AnnouncementDetails'
import {CappedNote, EntryAuthor, EntryHeading} from '#/features/behavior/EntryText'
import {NotesSkillsCubit} from '#/features/behavior/NotesSkillsCubit'
import {useWriteNote} from '#/features/behavior/useWriteNote'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {plusIcon} from '#/icons/plusIcon'
import {sparkleIcon} from '#/icons/sparkleIcon'
import type {OfStudent} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** A student's skills, and the teachers' other notes. */
export function StudentNotesSkillsScreen({extra: student}: ScreenProps<OfStudent>) {
  const {studentUserId, studentName} = student
  const {t, language} = useTexts()
  const notes = useHolder(NotesSkillsCubit)
  const {items, total} = useHolderState(notes, state => state.posts)
  const add = useWriteNote('NOTES_SKILLS', student)
  useLoad(() => notes.loadNotes(studentUserId), [studentUserId])
  return (
    <Screen
      title={t('notes.skills.title')}
      subtitle={studentName}
      action={add && <Button icon={plusIcon} label={t('notes.skills.add')} onPress={add} />}
    >
      <HolderList
        holder={notes}
        part="posts"
        rowHeight={120}
        gap={space.medium}
        nameOf={post => titleFor(post, language)}
        empty={{icon: sparkleIcon, message: t('notes.skills.empty')}}
        row={post => <NoteCard post={post} />}
        footer={
          items.length < total ? (
            <CappedNote>{t('notes.skills.capped', {count: items.length})}</CappedNote>
          ) : undefined
        }
      />
    </Screen>
  )
}

function NoteCard({post}: {post: AnnouncementDetails}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const body = bodyFor(post, language)
  return (
    <SurfaceCard style={stacked.small}>
      <EntryHeading title={titleFor(post, language)} time={post.sent_at ?? post.created_at} />
      {body ? <MarkupTextView body={body} /> : null}
      <View style={wrapped.small}>
        {post.visible_to_parents ? null : (
          <StatusChip
            isDense
            icon={eyeSlashIcon}
            label={t('notes.skills.hiddenPill')}
            color={colors.mutedText}
          />
        )}
        <EntryAuthor text={post.sender ? fullNameOf(post.sender) : ''} />
      </View>
    </SurfaceCard>
  )
}
