import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {NavigationTile} from '#/components/NavigationTile'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {AudienceLine} from '#/features/announcement-composer/AudienceLine'
import {
  chooseScope,
  isLocked,
  type ListedScope,
  removeTarget,
  targetLists,
  targetScopesFor,
} from '#/features/announcement-composer/composerRules'
import {HintLine} from '#/features/announcement-composer/HintLine'
import {TargetChip} from '#/features/announcement-composer/TargetChip'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {usePickTargets} from '#/features/announcement-composer/usePickTargets'
import {isStudentOnlyPostType, type TargetScope} from '#/features/announcements/targetScopes'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {busIcon} from '#/icons/busIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {lockIcon} from '#/icons/lockIcon'
import {userIcon} from '#/icons/userIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {currentUserRole} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'

/** Who gets the announcement, and how many they are. */
export function TargetScopeCard() {
  const texts = useTexts()
  const {t} = texts
  const {composer, draft} = useComposer()
  const isInternal = draft.postType === 'INTERNAL'
  const {edited} = composer
  return (
    <SectionHeader title={t(isInternal ? 'post.internal.scopeTitle' : 'Target Scope')}>
      {edited && isLocked(edited) ? (
        <View style={{gap: 8}}>
          <Text weight="medium">{targetSummaryLabel(edited, texts)}</Text>
          <HintLine icon={lockIcon} text={t('ann.edit.targetsLocked')} />
        </View>
      ) : (
        <>
          {isStudentOnlyPostType(draft.postType) ? (
            <HintLine text={t('composer.scope.privateHint')} />
          ) : (
            <ScopePills />
          )}
          <ChosenTargets />
          {isInternal ? <HintLine text={t('post.internal.scopeHint')} /> : null}
          <AudienceLine />
        </>
      )}
    </SectionHeader>
  )
}

function ScopePills() {
  const {t} = useTexts()
  const isTeacher = currentUserRole(useSession()) === 'teacher'
  const {composer, draft} = useComposer()
  const pick = usePickTargets()
  const scopes = targetScopesFor(draft, composer.context)
  const choose = (scope: TargetScope) => () => composer.edit(before => chooseScope(before, scope))
  const hasSubject = draft.selectedSubjects.length > 0
  const {targetScope: current} = draft
  const pills: readonly [isOffered: boolean, isSelected: boolean, label: string, onPress: () => void][] = [
    [scopes.includes('ALL'), current === 'ALL', t('All'), choose('ALL')],
    [scopes.includes('SUBJECT'), current === 'SUBJECT', t('composer.scope.allSubject'), choose('SUBJECT')],
    [
      scopes.includes('SECTION'),
      current === 'SECTION' || current === 'GRADE',
      t(hasSubject || isTeacher ? 'composer.scope.sections' : 'ann.scope.gradeOrSection'),
      pick.gradeOrSection,
    ],
    [scopes.includes('TRIP'), current === 'TRIP', t('notif.scope.trip'), choose('TRIP')],
    [scopes.includes('STUDENT'), current === 'STUDENT', t('composer.scope.students'), choose('STUDENT')],
  ]
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 8}}>
      {pills.map(([isOffered, isSelected, label, onPress]) =>
        isOffered ? <FilterPill key={label} label={label} isSelected={isSelected} onPress={onPress} /> : null,
      )}
    </View>
  )
}

const targetIcons = {GRADE: graduationCapIcon, SECTION: doorIcon, STUDENT: userIcon, TRIP: busIcon}

function ChosenTargets() {
  const {t} = useTexts()
  const {composer, draft} = useComposer()
  const pick = usePickTargets()
  const {targetScope: scope, subjectGradeName: grade} = draft
  if (scope === 'SUBJECT') {
    return grade ? <HintLine text={t('composer.subject.gradeNote', {grade})} /> : null
  }
  if (!(scope in targetLists)) return null
  const listed = scope as ListedScope
  const targets = draft[targetLists[listed]]
  const isChosen = targets.length > 0
  // The rides of an announcement that is there stay as they are.
  const isFixed = scope === 'TRIP' && composer.edited !== undefined
  return (
    <View style={{gap: 12}}>
      {isChosen ? (
        <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 8}}>
          {targets.map(({id, label}) => (
            <TargetChip
              key={id}
              icon={targetIcons[listed]}
              label={
                (label || t('notif.target.kept')) +
                (scope === 'GRADE' ? ` — ${t('ann.scope.allSections')}` : '')
              }
              onRemove={isFixed ? undefined : () => composer.edit(before => removeTarget(before, listed, id))}
            />
          ))}
        </View>
      ) : null}
      {scope === 'STUDENT' ? (
        <NavigationTile
          icon={userPlusIcon}
          isChosen={isChosen}
          title={t(isChosen ? 'composer.students.add' : 'composer.students.pick')}
          onPress={pick.students}
        />
      ) : null}
      {scope === 'TRIP' && !isFixed ? (
        <NavigationTile
          icon={busIcon}
          isChosen={isChosen}
          title={t(isChosen ? 'ann.scope.addTrip' : 'notif.selectTrip')}
          onPress={pick.trip}
        />
      ) : null}
      {scope === 'SECTION' && !isChosen ? (
        <NavigationTile icon={doorIcon} title={t('Select section')} onPress={pick.gradeOrSection} />
      ) : null}
    </View>
  )
}
