import {Button} from '#/components/Button'
import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {pickScopeChoice} from '#/features/roles/pickScopeChoice'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {plusIcon} from '#/icons/plusIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {isSameScope, type UserRoleInfo} from '#/school/roles/records'
import {classNameOf} from '#/school/students/records'
import {RolesBloc} from '#/school/users/RolesBloc'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface UserScopesSectionProps {
  userId: string
  canEdit: boolean
}

/** The grades and sections for which a supervisor is responsible; each change is saved at once. */
export function UserScopesSection({userId, canEdit}: UserScopesSectionProps) {
  const {t} = useTexts()
  const page = usePage()
  const roles = useHolder(RolesBloc)
  const {scopes} = useHolderState(roles)
  const {status, error, reload} = useLoads(roles, 'scopes')
  const labelOf = useScopeLabels()
  useLoad(() => roles.loadUserScopes(userId), [userId])
  useReturn(() => roles.reload('scopes'))

  const add = async () => {
    const scope = await pickScopeChoice(page)
    if (!scope) return
    if (roles.state.scopes.some(other => isSameScope(other, scope))) {
      return showAppSnackbar(t('roles.scope.duplicate'), 'warning')
    }
    void roles.assignUserRole(userId, [scope])
  }
  const remove = async (scope: UserRoleInfo) => {
    const question = {
      title: t('roles.scope.removeTitle'),
      subject: labelOf(scope),
      // Without any scope, the supervisor is responsible for the whole school.
      message: t(scopes.length > 1 ? 'roles.scope.removeConfirm' : 'roles.scope.removeLast'),
      isDestructive: true,
    }
    if (await showConfirmDialog(page, question)) void roles.removeUserScope(scope.id)
  }
  const isLoaded = status === 'success' || scopes.length > 0
  return (
    <SectionHeader title={t('roles.scope.title')}>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {!isLoaded && status !== 'failure' ? <Spinner size={24} /> : null}
      {isLoaded && scopes.length === 0 ? (
        <>
          <Text>{t('roles.scope.empty')}</Text>
          {canEdit ? <Text tone="muted">{t('roles.scope.hint')}</Text> : null}
        </>
      ) : null}
      {scopes.map(scope => (
        <EntryCard
          key={scope.id}
          icon={scope.section_id ? doorIcon : graduationCapIcon}
          title={labelOf(scope)}
          removeLabel={t('roles.scope.removeTitle')}
          onRemove={canEdit ? () => remove(scope) : undefined}
        />
      ))}
      {canEdit && isLoaded ? (
        <Button isWide look="tinted" icon={plusIcon} label={t('roles.scope.add')} onPress={add} />
      ) : null}
    </SectionHeader>
  )
}

/** The school's names for its grades and sections. */
function useScopeLabels(): (scope: UserRoleInfo) => string {
  const {t} = useTexts()
  const structure = useHolder(AcademicStructureBloc)
  const {grades, sections, years} = useHolderState(structure)
  useLoad(() => structure.loadGrades())
  useLoad(() => structure.loadSections())
  useLoad(() => structure.loadAcademicYears())
  return ({grade_id, section_id}) => {
    if (!section_id) {
      if (!structure.has('grades')) return '—'
      const grade = grades.find(({id}) => id === grade_id)
      return grade ? `${grade.name} — ${t('ann.scope.allSections')}` : t('roles.scope.unknownGrade')
    }
    if (!structure.has('sections')) return '—'
    const section = sections.find(({id}) => id === section_id)
    if (!section) return t('roles.scope.unknownSection')
    const label = classNameOf({section})
    // Each year has a section of that name: last year's has no students now.
    const year = years.find(({id}) => id === section.academic_year_id)
    return year && !year.is_current ? `${label} — ${year.name}` : label
  }
}
