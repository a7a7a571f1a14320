/*
 * Shows the pills that narrow a list of announcements by type, scope, subject and, in the user's
 * own list, by what needs attention. No filter is kept here: each choice makes a new one from the
 * current filter and gives it to onChange, and the pills are drawn from the filter that comes back
 * as a prop. The pickers are awaited, and one that closes without a choice changes nothing. A
 * custom type that has subtypes adds a second row for them.
 */
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {PillRow} from '#/components/PillRow'
import {
  type AnnouncementListFilter,
  withoutScope,
  withoutSubject,
  withoutType,
  withSubject,
  withType,
} from '#/features/announcements/announcementListFilter'
import {pickTargetScopeFilter, subjectChoiceOf} from '#/features/announcements/pickTargetScopeFilter'
import {targetScopeLabel} from '#/features/announcements/targetScopeLabel'
import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import {builtInPostTypeOrder} from '#/features/post-types/builtInPostTypes'
import {customPostTypeKey} from '#/features/post-types/customPostTypeKey'
import {postTypeIcon, postTypeIconKeyIcon, postTypeLabel} from '#/features/post-types/postTypeLook'
import {showPostTypePicker} from '#/features/post-types/showPostTypePicker'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {chatCircleDotsIcon} from '#/icons/chatCircleDotsIcon'
import {tagIcon} from '#/icons/tagIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {useBadgeCount} from '#/school/notifications/useBadgeCount'
import {pickSubjectWithGrade} from '#/school/subjects/pickSubjectWithGrade'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {usePage} from '#/state/useHolder'

interface AnnouncementFiltersProps {
  filter: AnnouncementListFilter
  onChange: (filter: AnnouncementListFilter) => void
  customTypes: readonly CustomPostType[]
  /** For the list of the user's own: only those can want their attention. */
  isMine: boolean
}

/** Chooses which announcements are listed. */
export function AnnouncementFilters(props: AnnouncementFiltersProps) {
  const {filter, onChange, customTypes, isMine} = props
  const texts = useTexts()
  const {t, language} = texts
  const page = usePage()
  const session = useSession()
  const {type, targetScope, subject, needsAttention = false} = filter
  // Is undefined when no custom type is chosen, but also when the chosen id is not among
  // customTypes. The pill then falls back to the icon and label of the plain type.
  const ownType = customTypes.find(({id}) => id === filter.customPostTypeId)
  // Gives a teacher's assignments to the scope and subject pickers; for everybody else it stays
  // undefined.
  const assignments = isCurrentUserTeacher(session) ? session.teacherAssignments : undefined

  const pickType = async () => {
    // The custom id goes before the plain type, since the picker takes a single key for both
    // kinds. With neither chosen, the option is left out and not passed as undefined.
    const current = filter.customPostTypeId ? customPostTypeKey(filter.customPostTypeId) : type
    const picked = await showPostTypePicker(page, {
      ...(current && {current}),
      types: {builtIn: builtInPostTypeOrder, custom: customTypes},
    })
    if (picked) onChange(withType(filter, picked))
  }
  const pickScope = async () => {
    // Unlike the other two pickers, this one starts from the whole filter and answers with a whole
    // new one, so nothing is merged afterwards.
    const picked = await pickTargetScopeFilter(page, filter, assignments)
    if (picked) onChange(picked)
  }
  const pickSubject = async () => {
    const picked = await pickSubjectWithGrade(page, assignments ? {assignments} : {})
    if (picked) onChange(withSubject(filter, subjectChoiceOf(picked)))
  }
  // Takes the first name there is: grade, then section, then subject. The subject counts only when
  // the scope itself is SUBJECT, giving a label such as "Subject: Physics"; beside another scope
  // it appears in its own pill alone. Without a name the scope's label stands by itself.
  const scopeName = filter.grade?.name ?? filter.section?.name ?? (targetScope === 'SUBJECT' && subject?.name)
  const scopeLabel = targetScope ? targetScopeLabel(targetScope, texts) : t('Target Scope')
  // The type pill is marked and cleared by type, not by ownType, so it can still be cleared while
  // the custom type is not found in the list. A pill with nothing chosen gets no onClear.
  return (
    <View style={stacked.small}>
      <PillRow>
        {isMine ? (
          <AttentionPill
            isSelected={needsAttention}
            onToggle={() => onChange({...filter, needsAttention: !needsAttention})}
          />
        ) : null}
        <FilterPill
          icon={ownType ? postTypeIconKeyIcon(ownType.icon_key) : type ? postTypeIcon(type) : tagIcon}
          label={
            ownType
              ? localizedTextFor(ownType.name, language)
              : type
                ? postTypeLabel(type, texts)
                : t('ann.filter.type')
          }
          isSelected={type !== undefined}
          opensList
          onPress={() => void pickType()}
          onClear={type && (() => onChange(withoutType(filter)))}
        />
        <FilterPill
          icon={usersThreeIcon}
          label={scopeName ? `${scopeLabel}: ${scopeName}` : scopeLabel}
          isSelected={targetScope !== undefined}
          opensList
          onPress={() => void pickScope()}
          onClear={targetScope && (() => onChange(withoutScope(filter)))}
        />
        <FilterPill
          icon={bookOpenIcon}
          label={subject ? `${t('notif.scope.subject')}: ${subject.name}` : t('Subject')}
          isSelected={subject !== undefined}
          opensList
          onPress={() => void pickSubject()}
          onClear={subject && (() => onChange(withoutSubject(filter)))}
        />
      </PillRow>
      {ownType && ownType.subtypes.length > 0 ? <Categories {...props} type={ownType} /> : null}
    </View>
  )
}

/** Hidden while no announcement wants attention. */
function AttentionPill({isSelected, onToggle}: {isSelected: boolean; onToggle: () => void}) {
  const {t} = useTexts()
  const count = useBadgeCount('announcements_unread')
  // A selected pill stays even at a count of zero, as the user could not switch the filter off
  // here without it. Its label then goes without a number, while a count of 3 is written into it.
  if (count === 0 && !isSelected) return null
  return (
    <FilterPill
      icon={chatCircleDotsIcon}
      label={count > 0 ? t('posts.home.needAttention', {count}) : t('posts.needAttention.filter')}
      isSelected={isSelected}
      onPress={onToggle}
      onClear={isSelected ? onToggle : undefined}
    />
  )
}

/** The categories of one of the school's own types. */
function Categories({filter, onChange, type}: AnnouncementFiltersProps & {type: CustomPostType}) {
  const {t, language} = useTexts()
  const chosen = filter.customPostSubtypeId
  // Keeps the rest of the filter, the type included; passing undefined overwrites the subtype and
  // so lists all of them. A second press on the chosen subtype does the same as the pill for all.
  const choose = (customPostSubtypeId: string | undefined) => onChange({...filter, customPostSubtypeId})
  return (
    <PillRow>
      <FilterPill label={t('custom.subtype.all')} isSelected={!chosen} onPress={() => choose(undefined)} />
      {type.subtypes.map(({id, name}) => (
        <FilterPill
          key={id}
          label={localizedTextFor(name, language)}
          isSelected={id === chosen}
          onPress={() => choose(id === chosen ? undefined : id)}
        />
      ))}
    </PillRow>
  )
}
