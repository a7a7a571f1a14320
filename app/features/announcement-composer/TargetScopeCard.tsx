import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {isolatedName} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {IconLine} from '#/components/IconLine'
import {NavigationTile} from '#/components/NavigationTile'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {AudienceLine} from '#/features/announcement-composer/AudienceLine'
import {
  chooseScope,
  isLocked,
  type ListedScope,
  removeTarget,
  settledText,
  targetLists,
  targetScopesFor,
} from '#/features/announcement-composer/composerRules'
import type {AnnouncementComposerState} from '#/features/announcement-composer/composerState'
import {RemovableChip} from '#/features/announcement-composer/RemovableChip'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {usePickTargets} from '#/features/announcement-composer/usePickTargets'
import {joinedNames} from '#/features/announcements/AnnouncementDetails'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {isStudentOnlyPostType, type TargetChoice, type TargetScope} from '#/features/post-types/targetScopes'
import {busIcon} from '#/icons/busIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {lockIcon} from '#/icons/lockIcon'
import {userIcon} from '#/icons/userIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** The announcement's audience, and how many people that is. */
export function TargetScopeCard() {
  const texts = useTexts()
  const {t} = texts
  const {composer, draft} = useComposer()
  const isInternal = draft.postType === 'INTERNAL'
  const {edited} = composer
  return (
    <SectionHeader title={t(isInternal ? 'post.internal.scopeTitle' : 'Target Scope')}>
      {edited && isLocked(edited) ? (
        <View style={stacked.small}>
          <Text weight="medium">{targetSummaryLabel(edited, texts)}</Text>
          <IconLine
            icon={lockIcon}
            text={t(
              edited.approval_status === 'REJECTED'
                ? 'ann.edit.targetsRefused'
                : settledText(edited, 'ann.edit.targetsLocked'),
            )}
          />
        </View>
      ) : (
        <>
          {isStudentOnlyPostType(draft.postType) ? (
            <IconLine text={t('composer.scope.privateHint')} />
          ) : (
            <ScopePills />
          )}
          <ChosenTargets />
          {isInternal ? <IconLine text={t('post.internal.scopeHint')} /> : null}
          <AudienceLine />
        </>
      )}
    </SectionHeader>
  )
}

/** Names the one place that was chosen, or counts them. */
function gradeOrSectionChipLabel(
  {selectedGrades, selectedSections}: AnnouncementComposerState,
  hasSectionsOnly: boolean,
  texts: Texts,
): string {
  const {t} = texts
  const usual = t(hasSectionsOnly ? 'composer.scope.sections' : 'ann.scope.gradeOrSection')
  const [first, ...others] = [...selectedGrades, ...selectedSections]
  if (!first) return usual
  if (others.length > 0) return `${usual} (${others.length + 1})`
  return selectedGrades.length > 0 ? wholeGradeLabel(first, texts) : first.label || t('notif.target.kept')
}

const wholeGradeLabel = ({label}: TargetChoice, {t}: Texts) =>
  joinedNames(isolatedName(label || t('notif.target.kept')), t('ann.scope.allSections'))

function ScopePills() {
  const texts = useTexts()
  const {t} = texts
  const isTeacher = isCurrentUserTeacher(useSession())
  const {composer, draft, lookups} = useComposer()
  const {pickGradeOrSectionTarget} = usePickTargets()
  const scopes = targetScopesFor(draft, composer.context)
  const choose = (scope: TargetScope) => () =>
    composer.edit((before, {edited}) => chooseScope(before, scope, edited))
  const hasSubject = draft.selectedSubjects.length > 0
  const {targetScope: current} = draft
  const hasSectionsOnly = hasSubject || isTeacher
  const places = gradeOrSectionChipLabel(draft, hasSectionsOnly, texts)
  const addPlace = t(hasSectionsOnly ? 'Add Section' : 'roles.scope.add')
  const pills: readonly [scope: TargetScope, label: string, onPress: () => void][] = [
    ['ALL', t('All'), choose('ALL')],
    ['SUBJECT', t('composer.scope.allSubject'), choose('SUBJECT')],
    ['SECTION', places, pickGradeOrSectionTarget],
    ['TRIP', t('notif.scope.trip'), choose('TRIP')],
    ['STUDENT', t('composer.scope.students'), choose('STUDENT')],
  ]
  const isOffered = (scope: TargetScope) =>
    scopes.includes(scope) && (scope !== 'SECTION' || lookups.hasGrades)
  return (
    <View style={wrapped.small}>
      {pills.map(([scope, label, onPress]) => {
        const isPlace = scope === 'SECTION'
        const isSelected = scope === current || (isPlace && current === 'GRADE')
        return isOffered(scope) ? (
          <FilterPill
            key={scope}
            label={label}
            isSelected={isSelected}
            adding={isSelected && isPlace ? addPlace : undefined}
            onPress={onPress}
          />
        ) : null
      })}
    </View>
  )
}

const targetIcons = {GRADE: graduationCapIcon, SECTION: doorIcon, STUDENT: userIcon, TRIP: busIcon}

function ChosenTargets() {
  const colors = useColors()
  const texts = useTexts()
  const {t} = texts
  const {composer, draft} = useComposer()
  const {pickGradeOrSectionTarget, pickComposerStudents, pickComposerTripTemplate} = usePickTargets()
  const {targetScope: scope, subjectGradeName: grade} = draft
  if (scope === 'SUBJECT') {
    return grade ? <IconLine text={t('composer.subject.gradeNote', {grade})} /> : null
  }
  if (!(scope in targetLists)) return null
  const listed = scope as ListedScope
  const targets = draft[targetLists[listed]]
  const isChosen = targets.length > 0
  // The rides of an announcement cannot be changed once it exists.
  const isFixed = scope === 'TRIP' && composer.edited !== undefined
  return (
    <View style={stacked.medium}>
      {isChosen ? (
        <View style={wrapped.small}>
          {targets.map(target => (
            <RemovableChip
              key={target.id}
              mark={<Icon icon={targetIcons[listed]} size={16} color={colors.asText(colors.mutedText)} />}
              label={
                scope === 'GRADE' ? wholeGradeLabel(target, texts) : target.label || t('notif.target.kept')
              }
              onRemove={
                isFixed ? undefined : () => composer.edit(before => removeTarget(before, listed, target.id))
              }
            />
          ))}
        </View>
      ) : null}
      {scope === 'STUDENT' ? (
        <NavigationTile
          icon={userPlusIcon}
          isChosen={isChosen}
          title={t(isChosen ? 'composer.students.add' : 'composer.students.pick')}
          onPress={pickComposerStudents}
        />
      ) : null}
      {scope === 'TRIP' && !isFixed ? (
        <NavigationTile
          icon={busIcon}
          isChosen={isChosen}
          title={t(isChosen ? 'ann.scope.addTrip' : 'notif.selectTrip')}
          onPress={pickComposerTripTemplate}
        />
      ) : null}
      {scope === 'SECTION' && !isChosen ? (
        <NavigationTile icon={doorIcon} title={t('Select section')} onPress={pickGradeOrSectionTarget} />
      ) : null}
    </View>
  )
}
